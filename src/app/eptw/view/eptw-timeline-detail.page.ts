import { Component, DestroyRef, computed, inject } from '@angular/core';
import { IonContent, IonProgressBar } from '@ionic/angular';
import { LocalStore } from '../../core/local-store';
import { addressesOf } from '../../core/outbox/kept-upload';
import { Queue } from '../../core/outbox/queue';
import { EPTW_QUE_FOR_TOOLKIT_TRAINER } from '../../core/permit-codes';
import { RestApi, listed, rowsOf } from '../../core/rest-api';
import { Navigation, inSight, routeParam, routeRecord } from '../../core/screen/navigation';
import { Reading } from '../../core/screen/reading';
import { submission } from '../../core/screen/submission';
import { API } from '../../core/wire/endpoints';
import { clause, listQuery } from '../../core/wire/list-query';
import { LabelCard } from '../../ui/lists/label-card';
import { PageHeader } from '../../ui/page-header';
import type { Permit } from '../permit';
import { STEPS } from '../steps';
import { answersQuery, stageCards } from './stage-cards';
import { readVersions } from './versions';

/** What was recorded at one stage of a permit. */
@Component({
  selector: 'app-eptw-timeline-detail',
  template: `
    <app-page-header title="Permit Details" (back)="navigation.back()" />
    <ion-content>
      @if (openAnswers.running()) {
        <ion-progress-bar slot="fixed" type="indeterminate" />
      }
      <div class="stack">
        @for (card of cards(); track card.heading) {
          <app-label-card [heading]="card.heading" [rows]="card.rows" />
        }
      </div>
    </ion-content>
  `,
  imports: [IonContent, IonProgressBar, LabelCard, PageHeader],
})
export default class EptwTimelineDetailPage {
  private readonly api = inject(RestApi);
  protected readonly navigation = inject(Navigation);
  private readonly isSeen = inSight();
  private readonly queue = inject(Queue);
  private readonly store = inject(LocalStore);

  private readonly stage = routeParam('stage') ?? '';
  private readonly permit = routeRecord<Permit>('ptwDtls') ?? {};
  private readonly initiators = routeRecord<Permit>('oldDtls') || undefined;
  // An empty parameter stands for the permit itself, an empty text in JSON for no such version.
  private readonly custodians =
    routeParam('newDtls') === '' ? this.permit : routeRecord<Permit>('newDtls') || undefined;
  private readonly versions = readVersions(this.permit, this.initiators, this.custodians);

  /** The name of whoever has changed the permit before it had a custodian. */
  private readonly editor = new Reading(() => {
    const { custodian_update_initiator: id } = this.permit;
    if (!this.custodians || this.custodians.custodian_name || !id) return undefined;
    const query = listQuery({ whereData: [clause('employee', 'id', id)] });
    return this.api.getNodeEMPList(query).then((answer) => rowsOf(answer)[0]?.emp_name ?? '');
  });

  private readonly query = answersQuery(this.stage, this.permit);

  /** Slow networks keep users waiting; they may have left before the answers prove to be within reach. */
  protected readonly openAnswers = submission({
    send: () => this.api.getCheckListAnswersForEPTW(this.query ?? {}).then(listed),
    // Whatever the server says: the answers are out of reach.
    reason: () => undefined,
    failed: () => (this.isSeen() ? 'Unable to load details. Please check network connection.' : undefined),
    done: async () => {
      if (!this.isSeen()) return;
      const { permit_type, isolator_name, issuer_id } = this.permit;
      await this.navigation.open('/eptw-checklist-view', {
        permit_id: this.permit.id,
        checklist_id: this.query?.checklistId,
        que_for: this.query?.question_for,
        submitted_by: this.query?.submitById,
        permit_type,
        isolator_name,
        issuerID: issuer_id,
      });
    },
  });

  /** The documents of a rescue plan that the server doesn't have yet. All else of the plan came with the permit. */
  private readonly waitingPlan = new Reading(() => this.waitingDocuments());
  private readonly opened: string[] = [];

  protected readonly cards = computed(() =>
    stageCards(this.stage, {
      permit: { ...this.permit, rescue_docs: this.rescueDocuments() },
      versions: this.versions,
      editor: this.custodians?.custodian_name || this.editor.value() || '',
      checklist: {
        label: 'View Checklist',
        locked: this.openAnswers.running(),
        action: () => (this.isPlainTalk() ? this.openTalk() : this.openAnswers()),
      },
    }),
  );

  constructor() {
    // No card shows them.
    this.api.getIssuerPrevComments({ eptw_id: this.permit.id }).catch(() => undefined);
    inject(DestroyRef).onDestroy(() => this.opened.forEach((address) => URL.revokeObjectURL(address)));
  }

  private readonly rescueDocuments = () =>
    [this.permit.rescue_docs, ...(this.waitingPlan.value() ?? [])].filter(Boolean).join(',');

  private waitingDocuments(): Promise<string[]> | undefined {
    if (this.stage !== String(STEPS.issuer.code)) return undefined;
    const waiting = this.queue.waitingFiles(this.permit.id ?? '');
    const documents = waiting.filter(({ url }) => url === API.API_EPTW_SAVE_RESCUE_PLAN_DOCS);
    return Promise.all(documents.map((upload) => addressesOf(this.store, upload))).then((addresses) => {
      this.opened.push(...addresses.flat());
      return addresses.flat();
    });
  }

  /** A talk without a checklist of its own goes by the subjects that all talks have. */
  private isPlainTalk(): boolean {
    const { question_for, checklistId } = this.query ?? {};
    return question_for === EPTW_QUE_FOR_TOOLKIT_TRAINER && [0, -1].includes(Number(checklistId ?? 0));
  }

  private openTalk(): Promise<boolean> {
    return this.navigation.open('/tbt-checklist-view', {
      permit_id: this.permit.id,
      que_for: EPTW_QUE_FOR_TOOLKIT_TRAINER,
      submitted_by: this.permit.trainer_id,
      ptw_dtls: this.permit,
    });
  }
}
