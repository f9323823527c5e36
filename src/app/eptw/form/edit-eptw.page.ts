import { Component, effect, inject, signal, untracked } from '@angular/core';
import { alike } from '../../core/alike';
import { OfflineStorage } from '../../core/outbox/offline-storage';
import { Outbox } from '../../core/outbox/outbox';
import { Queue } from '../../core/outbox/queue';
import { belongsToAnother, takenUp } from '../../core/permit-owner';
import { PermitPage, RestApi, listed, refused } from '../../core/rest-api';
import { Found } from '../../core/screen/found';
import { leaveTo, tabOf } from '../../core/screen/leave-to';
import { routeParam } from '../../core/screen/navigation';
import { Overlays } from '../../core/screen/overlays';
import { Reading, first } from '../../core/screen/reading';
import { submission } from '../../core/screen/submission';
import { SignedInUser } from '../../core/signed-in-user';
import { beforeSaving, meanwhile, patience } from '../../core/wire/exchange';
import { clause, listQuery } from '../../core/wire/list-query';
import { within } from '../../core/within';
import { EmptyState } from '../../ui/empty-state';
import { ResponseForm } from '../../ui/response-form';
import { documentFields } from '../documents';
import type { Permit } from '../permit';
import { PermitPlace } from '../place';
import { PermitDraft } from './draft';
import { PermitForm } from './permit-form';

const notLoaded = 'Could not get details. Please try again.';
const changedBy = (who: string) => `${who} has changed this permit meanwhile. Please open it again.`;
const olderFirst = 'What was saved for this permit before has to be sent first.';

type Versions = Pick<PermitPage, 'data' | 'newData' | 'oldData'>;

/** Changes a stored permit, as its initiator or as a custodian. */
@Component({
  selector: 'app-edit-eptw',
  template: `
    <app-response-form
      heading="Edit ePTW"
      [button]="draft.permit() && !hindrance() ? 'Save' : undefined"
      [check]="missing"
      [sending]="save.running()"
      (back)="leave()"
      (send)="save()"
    >
      @if (hindrance(); as text) {
        <p class="offline" role="status">{{ text }}</p>
      }
      @if (draft.permit()) {
        <app-permit-form [locked]="!!hindrance()" />
      } @else if (details.state() === 'missing') {
        <app-empty-state [text]="notLoaded" />
      } @else {
        <p class="message" role="status">Loading Permit Details...</p>
      }
    </app-response-form>
  `,
  providers: [PermitDraft, PermitPlace],
  imports: [EmptyState, PermitForm, ResponseForm],
})
export default class EditEptwPage {
  private readonly api = inject(RestApi);
  protected readonly draft = inject(PermitDraft);
  private readonly offline = inject(OfflineStorage);
  private readonly outbox = inject(Outbox);
  private readonly overlays = inject(Overlays);
  private readonly queue = inject(Queue);
  private readonly user = inject(SignedInUser);

  private readonly id = routeParam('id') ?? '';
  protected readonly details = new Reading(() => this.ask());
  protected readonly notLoaded = notLoaded;
  /** Why the permit can only be read. */
  protected readonly hindrance = signal('');
  /** What the others had entered when the form was filled */
  private readonly others = new Found<readonly unknown[]>();

  protected readonly leave = leaveTo(tabOf('eptw', 'dataUpdateAdminEPTW'));

  protected readonly save = submission({
    busy: 'Updating Permit Details..',
    // Only a refusal has its own words; every call that fails gets the same text.
    reason: () => undefined,
    failed: 'There was problem editing record. Please check network connection.',
    send: async () => {
      // It would arrive after this and bring back what it says.
      if (this.queue.isAwaited(this.id)) return { success: 0, message: olderFirst, data: '' };
      // A custodian's record lists all documents that stay: one that arrives meanwhile would be left out.
      if (this.draft.isCustodian && (await this.areFilesOnTheirWay())) {
        return { success: 0, message: olderFirst, data: '' };
      }
      const answer = this.draft.isCustodian ? await this.saveAsCustodian() : await this.saveAsInitiator();
      if (refused(answer)) return answer;
      const id = (this.draft.isCustodian && answer.data) || this.id;
      await this.offline.sendUploads(await this.draft.uploads(), id);
      return answer;
    },
    done: () => this.leave(null, true),
  });

  constructor() {
    const beginAnew = first(this.details, (answer) => {
      const isComplete = this.draft.fill(answer.data[0], this.documentsOf(answer));
      this.others.what = this.othersIn(answer);
      this.hindrance.set(
        isComplete ? '' : 'A part of this permit could not be read, so it cannot be changed.',
      );
      // Nothing can be entered, so a better answer is welcome.
      if (!isComplete) beginAnew();
    });
    effect(() => {
      if (this.details.state() === 'missing') untracked(() => this.fillFromDevice());
    });
  }

  /** Documents may have arrived since the form was opened. */
  protected readonly missing = async (): Promise<string | undefined> => {
    if (this.draft.lacksDocuments())
      await within(
        patience.needed,
        this.readAgain().catch(() => undefined),
      );
    return this.draft.missing();
  };

  private async ask(): Promise<PermitPage | undefined> {
    if (this.queue.isAwaited(this.id)) await within(patience.needed, this.outbox.send());
    return this.queue.isAwaited(this.id) ? undefined : this.load();
  }

  private async load(): Promise<PermitPage | undefined> {
    const whereData = [clause('eptw_permit', 'id', this.id)];
    const query = listQuery({ sorttype: 'desc', limit: 10, whereData });
    const answer = listed(await this.api.getEPTWListDetails(query));
    return answer.data[0] && answer;
  }

  /** Custodians change the permit as it stands: an earlier version would bring back what was taken out since. */
  private documentsOf({ data: [permit], oldData }: Versions): Permit {
    return this.draft.isCustodian ? permit : documentFields(oldData?.[0], permit);
  }

  /** Waits for those that were saved before. One that gets no answer goes again later, and holds up nothing. */
  private async areFilesOnTheirWay(): Promise<boolean> {
    const areWaiting = () => this.queue.waitingFiles(this.id).length > 0;
    if (!areWaiting()) return false;
    const isTried = await within(
      patience.needed,
      this.outbox.send().then(() => true),
    );
    return !isTried && areWaiting();
  }

  /** The device doesn't know all documents: a save would wipe them out. */
  private fillFromDevice(): void {
    this.overlays.toastMsg(notLoaded);
    const kept = this.offline.retrieveEPTWPage(this.id);
    if (!kept.data.length) return;
    this.draft.fill(kept.data[0], this.documentsOf(kept));
    this.hindrance.set(
      this.queue.isAwaited(this.id) ? olderFirst : 'Without the server, this permit can only be read.',
    );
  }

  /**
   * The permit as it is by now. The draft learns of documents that have come since: a custodian's record lists all that
   * stay.
   */
  private async readAgain(): Promise<PermitPage | undefined> {
    const now = await this.load();
    if (now) this.draft.version.set(this.documentsOf(now));
    return now;
  }

  /** The place first, then all the rest. */
  private async saveAsCustodian() {
    const now = await beforeSaving(this.readAgain());
    if (!now) return { success: 0, message: notLoaded, data: '' };
    if (belongsToAnother(now.data[0], this.user.userId)) {
      return { success: 0, message: takenUp, data: '' };
    }
    // The form would put back what they have corrected since.
    if (this.isChanged(now)) {
      return { success: 0, message: changedBy('The initiator'), data: '' };
    }
    const record = await this.draft.record();
    const answer = await this.others.save(async () => {
      // Both get the whole record, and what becomes of it the second one tells.
      await this.api.updateCSELocationCustodian(record).catch(() => undefined);
      return this.api.editEPTWByCustodian(record);
    });
    // Then the permit itself was compared, and the first call may have changed it although the second was refused.
    if (!now.oldData?.[0]) this.others.what = undefined;
    return answer;
  }

  /** What a custodian has changed, initiators may change once more, but not before they have seen it. */
  private async saveAsInitiator() {
    const now = await meanwhile(this.readAgain());
    const custodians = custodiansOf(this.draft.permit()!);
    if (now && (custodiansOf(now.data[0]) !== custodians || this.isChanged(now))) {
      return { success: 0, message: changedBy('A custodian'), data: '' };
    }
    const record = await this.draft.record();
    return this.others.save(() => this.api.saveEPTW(record));
  }

  private isChanged(now: PermitPage): boolean {
    const { what } = this.others;
    return !!what && !alike(this.othersIn(now), what);
  }

  /**
   * What initiators have entered, for custodians, and the other way round. Without a version of the initiator's nobody
   * else has changed the permit.
   */
  private othersIn({ data: [permit], newData, oldData }: Versions): readonly unknown[] {
    const version: Permit = this.draft.isCustodian ? (oldData?.[0] ?? permit) : (newData?.[0] ?? {});
    return entered.map((name) => version[name]);
  }
}

/** Who has assigned and who has edited it. Nobody may be null at first, and 0 after an edit. */
const custodiansOf = ({ custodian_id, custodian_update_initiator }: Permit) =>
  String([custodian_id, custodian_update_initiator].map((id) => Number(id) || 0));

const entered = [
  'jsa_no',
  'agency_name',
  'field_initiator_name',
  'emergency_no',
  'location',
  'campus_id',
  'location_id',
  'cse_location_name',
  'date_time_2',
  'description',
  'equipment_details',
  'expected_work_period',
  'permit_response',
] as const;
