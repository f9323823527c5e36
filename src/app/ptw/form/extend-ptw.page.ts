import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular';
import { RestApi, rowsOf } from '../../core/rest-api';
import { Navigation, routeParam } from '../../core/screen/navigation';
import { Overlays } from '../../core/screen/overlays';
import { Reading, first } from '../../core/screen/reading';
import { SignedInUser } from '../../core/signed-in-user';
import { PageHeader } from '../../ui/page-header';
import { ClassicPermitDraft } from './draft';
import { ClassicPermitForm, type FormTexts, type Prompts } from './permit-form';

const texts: FormTexts = {
  time: 'Date and Time',
  noDeclaration: 'Please confirm site inspection done.',
  question: { header: 'Extend PTW', message: 'Are you sure, you want to extend the permit?' },
  busy: 'Extending Permit To Work..',
  done: 'PTW extended successfully.',
  failed: 'Unable to extend PTW. Please try again.',
};

const prompts: Prompts = {
  co_signer_1: 'Select Co Signer 1',
  co_signer_2: 'Select Co Signer 2',
  safety_officer: 'Select Safety Oficer',
};

/** Raises a permit that goes on where another one ends, with the same verifiers. */
@Component({
  selector: 'app-extend-ptw',
  template: `
    @if (permit.value()) {
      <app-classic-permit-form [texts]="texts" [prompts]="prompts" [own]="own" (verifierTapped)="refuse()" />
    } @else {
      <app-page-header title="Extend PTW" (back)="navigation.back()" />
      <ion-content>
        <p class="message" role="status">
          {{
            permit.state() === 'missing' ? 'The permit could not be loaded. Trying again...' : 'Loading...'
          }}
        </p>
      </ion-content>
    }
  `,
  providers: [ClassicPermitDraft],
  imports: [ClassicPermitForm, IonContent, PageHeader],
})
export default class ExtendPTWPage {
  private readonly api = inject(RestApi);
  private readonly draft = inject(ClassicPermitDraft);
  protected readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly user = inject(SignedInUser);

  protected readonly texts = texts;
  protected readonly prompts = prompts;
  private readonly updateId = routeParam('update_id') ?? '';

  protected readonly permit = new Reading(
    async () => rowsOf(await this.api.getPTWDetails({ updateId: this.updateId }))[0],
  );

  protected readonly own = () => ({
    permit_cat_ref_id: this.permit.value()?.permit_cat_ref_id,
    permit_status: 2,
    updateId: btoa(this.updateId),
    empOrg: this.user.getORGId(),
    emp_ref_Id: this.user.userId,
  });

  constructor() {
    first(this.permit, (permit) => this.draft.fill(permit));
  }

  protected refuse(): void {
    this.overlays.toastMsg('You cannot change co-signer while extending PTW.');
  }
}
