import { Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonLabel, IonSegment, IonSegmentButton } from '@ionic/angular';
import { type Id, sameEntry, sameId } from '../../core/identifiers';
import { RestApi, rowsOf, rowsThere } from '../../core/rest-api';
import { Entries } from '../../core/screen/entries';
import { leaveTo, toNotices } from '../../core/screen/leave-to';
import { Navigation, routeParam } from '../../core/screen/navigation';
import { Overlays } from '../../core/screen/overlays';
import { Reading } from '../../core/screen/reading';
import { submission } from '../../core/screen/submission';
import { SignedInUser } from '../../core/signed-in-user';
import { isOn } from '../../core/stored';
import type { ClassicPermit } from '../../core/wire/rows/ptw';
import { deviceBack } from '../../device/back-button';
import { download } from '../../device/download';
import { FileTiles } from '../../ui/files/file-tiles';
import { LabelCard } from '../../ui/lists/label-card';
import { LoadingRows } from '../../ui/lists/loading-rows';
import { PullToRefresh } from '../../ui/lists/pull-to-refresh';
import { StatusMenu, statusOf } from '../../ui/lists/status-menu';
import { PageHeader } from '../../ui/page-header';
import { STATUSES, contractName } from '../permit';
import { VERIFIERS } from '../verifiers';
import { ApprovalCard } from './approval-card';
import { basicRows, documentRows, documents, previousRows, verifierRows } from './permit-rows';
import { SafetyAnswer } from './safety-answer';
import { SignatureCard } from './signature-card';

const tabs = ['Basic Details', 'Contractor Details', 'Questions', 'Actions', 'Documents'];

/** One classic permit, where its verifiers approve it and its initiator suspends or closes it. */
@Component({
  selector: 'app-ptw-details',
  templateUrl: './ptw-details.page.html',
  styles: `
    .permit {
      margin: 8px var(--app-gap);
    }

    .questions,
    .actions:not([hidden]) {
      display: grid;
      gap: var(--app-gap);
    }
  `,
  imports: [
    ApprovalCard,
    FileTiles,
    IonContent,
    IonLabel,
    IonSegment,
    IonSegmentButton,
    LabelCard,
    LoadingRows,
    PageHeader,
    PullToRefresh,
    SafetyAnswer,
    SignatureCard,
    StatusMenu,
  ],
})
export default class PtwDetailsPage {
  private readonly api = inject(RestApi);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly user = inject(SignedInUser);

  protected readonly ptwId = routeParam('ptw_id') ?? '';
  private readonly origin = routeParam('byUrl');
  private readonly leave = leaveTo([
    toNotices,
    {
      route: '/ptw-list',
      params: { cat_id: routeParam('cat_id') ?? '', cat_name: routeParam('cat_name') ?? '' },
    },
  ]);

  protected readonly permit = new Reading(
    async () => rowsOf(await this.api.getPTWDetails({ updateId: this.ptwId }))[0],
  );
  private readonly category = computed(() => this.permit.value()?.permit_cat_ref_id);
  protected readonly questions = new Reading(() => {
    const catId = this.category();
    return catId ? this.api.getPTWQuestion({ catId }).then(rowsThere) : undefined;
  });
  protected readonly answers = new Reading(async () =>
    rowsOf(await this.api.loadPTWQAnswer({ work_permit_id: this.ptwId })),
  );
  private readonly isExtended = computed(() => sameEntry(this.permit.value()?.permit_status, 6));
  /** The permit that this one extends, if any. */
  protected readonly previous = new Reading(() =>
    this.isExtended() ? this.api.getPreviousDetails({ currentId: this.ptwId }).then(rowsOf) : undefined,
  );

  protected readonly tab = signal(tabs[0]);
  protected readonly tabs = computed(() =>
    this.isExtended() && this.previous.value()?.length ? [...tabs, 'Previous Permit Information'] : tabs,
  );
  protected readonly status = computed(() => statusOf(STATUSES, this.permit.value()?.permit_status));
  protected readonly isSuspended = computed(() => sameEntry(this.permit.value()?.permit_status, 4));
  protected readonly isInitiator = computed(() => sameId(this.permit.value()?.created_by, this.user.userId));
  /** As whom the user verifies it. */
  protected readonly ownRoles = computed(() => {
    const permit = this.permit.value();
    return VERIFIERS.filter(
      ({ key, valid }) => isOn(permit?.[valid]) && sameId(permit?.[key], this.user.userId),
    );
  });

  private readonly entries = new Entries();
  /** The document that was tapped last. */
  private wanted = '';
  private readonly fetchFile = submission({
    busy: 'Downloading File..',
    send: () => download(this.wanted),
    done: () => this.overlays.toastMsg('File downloaded successfully.'),
    failed: 'File could not be downloaded. Try again later.',
  });

  protected readonly basicRows = basicRows;
  protected readonly contractName = contractName;
  protected readonly documentRows = documentRows;
  protected readonly documents = documents;
  protected readonly previousRows = previousRows;
  protected readonly verifierRows = verifierRows;

  constructor() {
    deviceBack(10, () => this.goBack());
  }

  protected readonly reload = () =>
    Promise.all(
      [this.permit, this.questions, this.answers, this.previous].map((reading) => reading.reload()),
    );

  protected answerTo(question: Id): string {
    const answer = this.answers.value()?.find((row) => sameId(row.question_ref_id, question));
    return answer?.selected_option ?? '';
  }

  protected keepAnswer(question_ref_id: Id, selected_option: string): void {
    this.answers.amend((rows) => [
      ...rows.filter((row) => !sameId(row.question_ref_id, question_ref_id)),
      { question_ref_id, selected_option },
    ]);
  }

  protected keep(change: Partial<ClassicPermit>): void {
    this.permit.amend((permit) => ({ ...permit, ...change }));
  }

  protected readonly download = (address: string): void => {
    this.wanted = address;
    void this.fetchFile();
  };

  /** The next page takes the place of this one, and comes back to a fresh one. */
  protected change(step: string): void {
    const { permit_cat_ref_id: cat_id, cat_name } = this.permit.value()!;
    const params = { ptw_id: this.ptwId, cat_id, cat_name, type: step.toLowerCase() };
    void this.navigation.open('/update-status-ptw', params, { replace: true });
  }

  protected async goBack(): Promise<void> {
    if (await this.entries.mayLeave()) this.leave(this.origin);
  }
}
