import { Component, effect, inject, signal, untracked } from '@angular/core';
import { patience } from '../../core/exchange';
import { leaveTo, tabOf } from '../../core/leave-to';
import { clause, listQuery } from '../../core/list-query';
import { routeParam } from '../../core/navigation';
import { OfflineStorage } from '../../core/offline-storage';
import { Overlays } from '../../core/overlays';
import { Reading, first } from '../../core/reading';
import { PermitPage, RestApi, refused } from '../../core/rest-api';
import { submission } from '../../core/submission';
import { within } from '../../core/within';
import { EmptyState } from '../../ui/empty-state';
import { ResponseForm } from '../../ui/response-form';
import type { Permit } from '../permit';
import { PermitPlace } from '../place';
import { Draft } from './draft';
import { PermitForm } from './permit-form';

const notLoaded = 'Could not get details. Please try again.';

/** Changes a stored permit, as its initiator or as a custodian. */
@Component({
  selector: 'app-edit-eptw',
  template: `
    <app-response-form
      heading="Edit ePTW"
      [button]="draft.permit() && !hindrance() ? 'Save' : undefined"
      [check]="draft.missing"
      [saidFor]="2000"
      [sending]="save.running()"
      (back)="leave()"
      (send)="save()"
    >
      @if (hindrance(); as text) {
        <p class="offline" role="status">{{ text }}</p>
      }
      @if (draft.permit()) {
        <app-permit-form [inert]="!!hindrance()" />
      } @else if (details.state() === 'missing') {
        <app-empty-state [text]="notLoaded" />
      } @else {
        <p class="message" role="status">Loading Permit Details...</p>
      }
    </app-response-form>
  `,
  providers: [Draft, PermitPlace],
  imports: [EmptyState, PermitForm, ResponseForm],
})
export default class EditEptwPage {
  private readonly api = inject(RestApi);
  protected readonly draft = inject(Draft);
  private readonly offline = inject(OfflineStorage);
  private readonly overlays = inject(Overlays);

  private readonly id = routeParam('id') ?? '';
  protected readonly details = new Reading(() => this.ask());
  protected readonly notLoaded = notLoaded;
  /** Why the permit can only be read. */
  protected readonly hindrance = signal('');

  protected readonly leave = leaveTo(tabOf('eptw', 'dataUpdateAdminEPTW'));

  protected readonly save = submission({
    busy: 'Updating Permit Details..',
    // Only a refusal has its own words; every call that fails gets the same text.
    reason: () => undefined,
    failed: 'There was problem editing record. Please check network connection.',
    send: async () => {
      const answer = this.draft.isCustodian
        ? await this.saveAsCustodian()
        : await this.api.saveEPTW(await this.draft.record());
      if (refused(answer)) return answer;
      const id = (this.draft.isCustodian && answer.data) || this.id;
      await this.offline.sendUploads(await this.draft.uploads(), id);
      return answer;
    },
    done: () => this.leave(null, true),
  });

  constructor() {
    const beginAnew = first(this.details, (answer) => {
      const isComplete = this.draft.fill(answer.data[0], this.versionOf(answer));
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

  private async ask(): Promise<PermitPage | undefined> {
    const whereData = [clause('eptw_permit', 'id', this.id)];
    const answer = await this.api.getEPTWListDetails(listQuery({ sorttype: 'desc', limit: 10, whereData }));
    return answer.data[0] && answer;
  }

  /** The one whose documents count. */
  private versionOf({ data: [permit], oldData, newData }: PermitPage): Permit {
    return (this.draft.isCustodian && newData?.[0]) || oldData?.[0] || permit;
  }

  /** The device doesn't know all documents: a save would wipe them out. */
  private fillFromDevice(): void {
    this.overlays.toastMsgDuration(notLoaded, 2000);
    const permit = this.offline.retrieveEPTWDetailResponse<Permit>(this.id);
    if (!permit) return;
    this.draft.fill(permit, {});
    this.hindrance.set('Without the server, this permit can only be read.');
  }

  /** The place first, then all the rest. */
  private async saveAsCustodian() {
    // The record lists the documents that stay, so also those that have arrived since the form was opened.
    const now = await within(patience.saving, this.ask(), 'late');
    if (now === 'late') throw new Error('The server gave no answer in time.');
    if (now) this.draft.version.set(this.versionOf(now));
    const record = await this.draft.record();
    const place = await this.api.updateCSELocationCustodian(record);
    return refused(place) ? place : this.api.editEPTWByCustodian(record);
  }
}
