import { Injectable, InjectionToken, computed, inject } from '@angular/core';
import { SentPictures } from '../../core/outbox/sent-pictures';
import { RestApi, Rows, listed, rowsOf } from '../../core/rest-api';
import { reloadSignal } from '../../core/screen/data-changed';
import { Entries } from '../../core/screen/entries';
import { WayBack, leaveTo } from '../../core/screen/leave-to';
import { Navigation, routeParam } from '../../core/screen/navigation';
import { Reading } from '../../core/screen/reading';
import { SignedInUser } from '../../core/signed-in-user';
import type { AreaHead, ObservationDetails } from '../../core/wire/rows/observations';
import { deviceBack } from '../../device/back-button';
import { readPosition } from '../../device/position';
import { addresses } from '../../ui/files/file-tiles';
import type { MapPoint } from '../../ui/stage-map';
import { detailsQuery } from '../observation';

/** The record, and who closed it (2.0) or heads its area (3). */
type DetailsAnswer = Rows<ObservationDetails> & { soName?: string | null; areaHead?: AreaHead[] };

/** By the record's status: how the line about it begins, and since when it has been so. */
type StatusLines = Record<string, [begin: string, since?: keyof ObservationDetails]>;

const usualLines: StatusLines = {
  open: ['Issue is', 'updated_at'],
  'in progress': ['Issue in', 'org_a_date_time'],
  'in process': ['Issue in', 'org_a_date_time'],
  review: ['Issue in', 'plant_a_date_time'],
  close: ['Issue'],
  closed: ['Issue'],
};

/** The detail view of one generation. */
export interface ViewSettings {
  read: 'nodeGetIncDetailsObs2' | 'nodeGetIncDetailsObs3';
  lines?: StatusLines;
  ways: readonly WayBack[];
  /** The screen on which the next step is taken. */
  response: string;
  /** Stands before the names of the report's pictures, where these are no whole addresses. */
  pictureBase?: string;
}

/** Provided by the page, together with its `ObservationView`. */
export const VIEW = new InjectionToken<ViewSettings>('VIEW');

/** Where pictures stand: those of the report in a list of their own, all others in a field of the record. */
export type PictureList = 'report' | PictureField;
export type PictureField = (typeof fields)[number];
const fields = ['images_by_plant_a', 'images_by_org_a', 'so_recommendation_image'] as const;

/** The name under which `SentPictures` knows them. */
export const pictureList = (observation: unknown, list: PictureList) => `observation ${observation} ${list}`;

/** An observation that is looked at in detail. Lives as long as its page. */
@Injectable()
export class ObservationView {
  private readonly api = inject(RestApi);
  private readonly navigation = inject(Navigation);
  private readonly sent = inject(SentPictures);
  private readonly settings = inject(VIEW);
  private readonly user = inject(SignedInUser);

  /** Somebody may have begun to assign it, or to show what was done. */
  private readonly entries = new Entries();

  readonly id = routeParam('id') ?? '';
  private readonly type = routeParam('type');
  private readonly known = routeParam('status') ?? '';
  private readonly leaveFor = leaveTo(this.settings.ways);
  private readonly query = detailsQuery(this.id, this.user);

  private readonly record = new Reading<DetailsAnswer>(
    async () => {
      const answer = listed(await this.api[this.settings.read](this.query));
      return answer.data.length ? answer : undefined;
    },
    () => fields.some((field) => this.awaits(field)),
  );
  private readonly report = new Reading(
    async () => {
      const { pictureBase = '' } = this.settings;
      return rowsOf(await this.api.nodeGetIncImages(this.query)).map(({ name }) => pictureBase + name);
    },
    () => this.awaits('report'),
  );

  readonly lines = this.settings.lines ?? usualLines;
  readonly answer = this.record.value;
  readonly state = this.record.state;
  readonly details = computed(() => this.answer()?.data[0]);
  /** Until the details have come, the status that the list or the notice has passed on. */
  readonly status = computed(() => this.details()?.status ?? this.known);

  constructor() {
    // Ionic's own way back would show the list as it was before a step.
    deviceBack(10, () => this.leave());
    this.askLater();
    // The server may still be at work on the step that was just taken.
    if (reloadSignal('dataUpdateStatus').pending) setTimeout(() => this.load(), 3000);
  }

  async load(): Promise<void> {
    void this.report.reload();
    this.askLater();
    await this.record.reload();
  }

  /** Somebody may just have reported it elsewhere: its pictures come after it. */
  private askLater(): void {
    setTimeout(() => this.report.reload(), 1000);
  }

  /** What was just saved holds at once. */
  amend(change: Partial<ObservationDetails>): void {
    this.record.amend((answer) => ({ ...answer, data: [{ ...answer.data[0], ...change }] }));
  }

  /** Undefined until they are known. */
  pictures(list: PictureList): readonly string[] | undefined {
    if (list === 'report') return this.report.value();
    const details = this.details();
    return details && addresses(details[list]);
  }

  /** Whether some were sent from here that the server has yet to list. */
  awaits(list: PictureList): boolean {
    return (this.pictures(list)?.length ?? 0) < this.sent.expected(pictureList(this.id, list));
  }

  async leave(): Promise<void> {
    if (await this.entries.mayLeave()) this.leaveFor(this.type);
  }

  /** Goes on to the next step. The screen there comes back to a view of its own. */
  async respond(step: string, more = {}): Promise<void> {
    if (!(await this.entries.mayLeave())) return;
    const params = {
      role: 'plant admin',
      status: step,
      rsponseDetails: this.details(),
      is_s_plant_admin: this.user.isPlnatSuperAdmin(),
      inc_id: this.id,
      type: this.type,
      severity: this.details()?.severity,
      ...more,
    };
    void this.navigation.open(this.settings.response, params, { replace: true });
  }
}

/** Where each step was taken; nothing unless the place of the report is known. */
export function stagePoints(details: ObservationDetails): MapPoint[] {
  const points = [
    { label: 'open', place: readPosition(details.open_lat_long) },
    { label: 'close', place: readPosition(details.close_lat_long) },
    { label: 'review', place: readPosition(details.review_lat_long) },
    { label: 'In progress', place: readPosition(details.in_progress_lat_long) },
  ];
  if (!points[0].place) return [];
  return points.flatMap(({ label, place }) => (place ? { label, ...place } : []));
}
