import { Component, inject, signal } from '@angular/core';
import { coSignerAlertMessage } from '../../core/constants';
import { type Id, sameId } from '../../core/identifiers';
import { RestApi, granted, rowsOf } from '../../core/rest-api';
import { lateTaps, routeParam } from '../../core/screen/navigation';
import { Overlays } from '../../core/screen/overlays';
import { Reading } from '../../core/screen/reading';
import { SignedInUser } from '../../core/signed-in-user';
import { clause, listQuery } from '../../core/wire/list-query';
import type { Employee } from '../../core/wire/rows/shared';
import { chooseOther, neededNames } from '../../ui/lists/emplist.page';
import type { Verifier } from '../verifiers';
import { ClassicPermitDraft } from './draft';
import { ClassicPermitForm, type FormTexts, type Prompts, type VerifierTap } from './permit-form';

const texts: FormTexts = {
  time: 'Date/Time Selection',
  noContractType: 'Please select Contractor Type',
  noDeclaration: 'Please confirm that site inspection has been done.',
  question: { header: 'Submit PTW', message: 'Are you sure, you want to create the permit?' },
  busy: 'Creating Permit To Work..',
  done: 'PTW created successfully.',
  failed: 'Unable to create PTW. Please try again.',
};

/** What a verifier's row says once somebody was taken out by its icon. */
const usedPrompts: Prompts = {
  co_signer_1: 'Select Co-Signer 1',
  co_signer_2: 'Select Co-Signer 2',
  safety_officer: 'Select Safty Officer',
};

/** Raises a permit of one category. */
@Component({
  selector: 'app-add-ptw',
  template: `
    <app-classic-permit-form
      [texts]="texts"
      [prompts]="prompts()"
      [own]="own"
      (verifierTapped)="verifierTapped($event)"
    />
  `,
  providers: [ClassicPermitDraft],
  imports: [ClassicPermitForm],
})
export default class AddPTWPage {
  private readonly api = inject(RestApi);
  private readonly draft = inject(ClassicPermitDraft);
  private readonly overlays = inject(Overlays);
  private readonly tapped = lateTaps();
  private readonly user = inject(SignedInUser);

  protected readonly texts = texts;
  protected readonly prompts = signal<Prompts>({
    co_signer_1: 'Select Co Signer 1',
    co_signer_2: 'Select Co Signer 2',
    safety_officer: 'Select Safety Officer',
  });
  private readonly permit_cat_ref_id = routeParam('cat_id');
  protected readonly own = () => ({ permit_cat_ref_id: this.permit_cat_ref_id });

  private readonly employees = new Reading(async () => {
    const whereData = [
      clause('employee', 'plant_ref_id', this.user.getPlantId()),
      clause('employee', 'emp_type_ref_id', '2', 'AND', '('),
      clause('employee', 'emp_type_ref_id', '3', 'OR'),
      clause('employee', 'emp_type_ref_id', '4', 'OR', ')'),
    ];
    const employees = rowsOf(await this.api.getNodeEMPList(listQuery({ sortby: '', whereData })));
    return employees.filter(({ id }) => !sameId(id, this.user.userId));
  });

  protected async verifierTapped({ verifier: { key }, icon }: VerifierTap): Promise<void> {
    if (icon) this.prompts.update((prompts) => ({ ...prompts, [key]: usedPrompts[key] }));
    if (icon && this.draft.verifiers()[key]) this.set(key, undefined);
    else await this.choose(key);
  }

  private async choose(key: Verifier['key']): Promise<void> {
    const isWanted = this.tapped();
    const emplist = await neededNames(this.overlays, this.employees, 'employees');
    if (!emplist || !isWanted()) return;
    const verifiers = this.draft.verifiers();
    const selected_id = verifiers[key]?.id;
    const choosing = { title: 'Employee List', emplist, label: 'emp_name', selected_id };
    const employee = await chooseOther(this.overlays, choosing);
    if (!employee) return;
    if (Object.values(verifiers).some((verifier) => sameId(verifier?.id, employee.id))) {
      this.overlays.toastMsg(coSignerAlertMessage);
      this.set(key, undefined);
    } else {
      this.set(key, employee);
      void this.warnOfWorkload(employee.id);
    }
  }

  private set(key: Verifier['key'], employee: Employee | undefined): void {
    this.draft.verifiers.update((verifiers) => ({ ...verifiers, [key]: employee }));
  }

  private async warnOfWorkload(empId: Id): Promise<void> {
    // It only warns: without an answer there is nothing to say.
    const count = await this.api.ptwVCount({ empId }).then(granted, () => undefined);
    const data = count?.data;
    if (Number(data) > 1) {
      this.overlays.toastMsg(`The User Have Already More Than ${data} Work in Progress`);
    }
  }
}
