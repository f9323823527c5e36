import { readPosition } from '../device/position';
import type { MapPoint } from '../ui/stage-map';
import type { Permit } from './permit';

/** The stages that note where they were done. */
const places = [
  { label: 'custodian', field: 'custodian_lat_long' },
  { label: 'issuer', field: 'issuer_lat_long' },
  { label: 'trainer', field: 'trainer_lat_long' },
  { label: 'tester', field: 'tester_lat_long' },
  { label: 'isolator', field: 'isolator_lat_long' },
  { label: 'energy restoration', field: 'energy_res_lat_long' },
  { label: 'review', field: 'review_lat_long' },
  { label: 'close', field: 'closure_lat_long' },
] as const;

/** Where a permit was raised, and where people worked on it. */
export function pointsOf(permit: Permit, raised = `${permit.latitude},${permit.longitude}`): MapPoint[] {
  const stages = places.map(({ label, field }) => ({ label, place: readPosition(permit[field], '-') }));
  return [{ label: 'open', place: readPosition(raised) }, ...stages].flatMap(({ label, place }) =>
    place ? [{ label, ...place }] : [],
  );
}
