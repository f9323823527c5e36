import { computed, inject, signal } from '@angular/core';
import { reloadSignal } from '../../core/data-changed';
import { latest } from '../../core/latest';
import { WayBack, leaveTo } from '../../core/leave-to';
import { Navigation, routeParam } from '../../core/navigation';
import { RestApi, Rows } from '../../core/rest-api';
import { AreaHead, ObservationDetails } from '../../core/rows';
import { SignedInUser } from '../../core/signed-in-user';
import { deviceBack } from '../../device/back-button';
import { readPosition } from '../../device/position';
import type { MapPoint } from '../../ui/stage-map';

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
}

export type ObservationView = ReturnType<typeof observationView>;

/** What the detail view of every generation stands on. To be called while the page is created. */
export function observationView({ read, lines = usualLines, ways, response }: ViewSettings) {
  const api = inject(RestApi);
  const navigation = inject(Navigation);
  const user = inject(SignedInUser);
  const id = routeParam('id') ?? '';
  const type = routeParam('type');
  const known = routeParam('status');
  const leaveFor = leaveTo(ways);
  const leave = () => leaveFor(type);
  // Ionic's own way back would show the list as it was before a step.
  deviceBack(10, leave);

  const answer = signal<DetailsAnswer | undefined>(undefined);
  const images = signal<string[]>([]);
  const details = computed(() => answer()?.data[0]);
  const status = computed(() => details()?.status ?? known ?? '');

  const query = {
    incId: id,
    orgRefID: user.getORGId(),
    plantRefID: user.getPlantId(),
    usertype: user.getUserType(),
  };
  const newest = latest((found: DetailsAnswer) => {
    if (found.data?.length) answer.set(found);
  });
  // What fails leaves the screen as it is.
  const loadImages = () =>
    api
      .nodeGetIncImages(query)
      .then(({ data }) => images.set(data.map(({ name }) => name)))
      .catch(() => undefined);
  const load = async () => {
    void loadImages();
    // Those of a new report may still be on their way.
    setTimeout(loadImages, 1000);
    await newest(api[read](query)).catch(() => undefined);
  };
  void load();
  // So may those of the step that was just taken.
  if (reloadSignal('dataUpdateStatus').pending) setTimeout(load, 3000);

  return {
    id,
    lines,
    answer,
    details,
    images,
    status,
    load,
    leave,
    /** What was just saved holds at once, whatever older answer is still on its way. */
    amend: (change: Partial<ObservationDetails>) => {
      answer.update((known) => known && { ...known, data: [{ ...known.data[0], ...change }] });
      void load();
    },
    /** Goes on to the next step. The screen there comes back to a view of its own. */
    respond: (step: string, more = {}) =>
      navigation.open(
        response,
        {
          role: 'plant admin',
          status: step,
          rsponseDetails: details(),
          is_s_plant_admin: user.isPlnatSuperAdmin(),
          inc_id: id,
          type,
          severity: details()?.severity,
          ...more,
        },
        { replace: true },
      ),
  };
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
