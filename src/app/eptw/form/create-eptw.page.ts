import { Component, inject } from '@angular/core';
import { alike } from '../../core/alike';
import { respSavedLocallyText } from '../../core/constants';
import { OfflineStorage } from '../../core/outbox/offline-storage';
import { RestApi, refused, rowsOf } from '../../core/rest-api';
import { leaveTo, tabOf } from '../../core/screen/leave-to';
import { Overlays } from '../../core/screen/overlays';
import { submission } from '../../core/screen/submission';
import { SignedInUser } from '../../core/signed-in-user';
import { API } from '../../core/wire/endpoints';
import { clause, listQuery } from '../../core/wire/list-query';
import { ResponseForm } from '../../ui/response-form';
import type { Permit } from '../permit';
import { PermitPlace } from '../place';
import { PermitDraft } from './draft';
import { PermitForm } from './permit-form';

/** Raises a permit, also without network. */
@Component({
  selector: 'app-create-eptw',
  template: `
    <app-response-form
      heading="Create ePTW"
      button="Save"
      [check]="draft.missing"
      [sending]="save.running()"
      (back)="leave()"
      (send)="save()"
    >
      <app-permit-form />
    </app-response-form>
  `,
  providers: [PermitDraft, PermitPlace],
  imports: [PermitForm, ResponseForm],
})
export default class CreateEptwPage {
  private readonly api = inject(RestApi);
  protected readonly draft = inject(PermitDraft);
  private readonly offline = inject(OfflineStorage);
  private readonly overlays = inject(Overlays);
  private readonly user = inject(SignedInUser);

  protected readonly leave = leaveTo(tabOf('eptw', 'dataUpdateAdminEPTW'));

  /** The permit that got no answer: the server may have it. */
  private unanswered?: Permit;

  protected readonly save = submission({
    busy: 'Submitting Permit..',
    send: async () => {
      const params = this.numbered(await this.draft.record());
      const about = { permit: params.permit_no!, step: 'Create ePTW' };
      const uploads = await this.draft.uploads();
      this.unanswered = params;
      const answer = await this.offline.sendOrKeep({ url: API.API_SAVE_EPTW, params, uploads, about });
      if (refused(answer)) this.unanswered = undefined;
      return answer;
    },
    done: (answer) => {
      this.leave(null, true);
      if (!answer) this.overlays.toastMsgLong(respSavedLocallyText);
    },
    failed: 'The permit could not be saved. Please try again.',
  });

  constructor() {
    void this.namePlant();
  }

  /** Sent again as it was, it keeps the number by which the server knows it. */
  private numbered(record: Permit): Permit {
    const again = { ...record, permit_no: this.unanswered?.permit_no };
    return alike(again, this.unanswered) ? again : record;
  }

  /** For the permit's number, which shows without it when it can't be had. */
  private async namePlant(): Promise<void> {
    const whereData = [clause('employee', 'id', this.user.userId)];
    const [self] = await this.api
      .getNodeEMPList(listQuery({ whereData }))
      .then(rowsOf)
      .catch(() => []);
    this.draft.plantName.set(self?.plantname ?? '');
  }
}
