import { type Id, sameId } from '../core/identifiers';
import { tabOf, toNotices } from '../core/screen/leave-to';
import { comparable } from '../core/texts';
import type { IncidentReport } from '../core/wire/rows/incidents';

/** From 1, as the server numbers them. */
const STATUSES = [
  { text: 'Incident Reported', colour: '#dc828f' },
  { text: 'Team Formed', colour: '#90cdc3' },
  { text: 'Team Lead Action', colour: '#4382bb' },
  { text: 'Corrective Action', colour: '#a15098' },
  { text: 'All Corrective Closed', colour: '#44c8f5' },
  { text: 'All Signature Done', colour: '#ca8f33' },
  { text: 'Close', colour: '#c0ca33' },
];

/** What is no known status counts as just reported. */
export const statusLook = ({ status }: IncidentReport) => STATUSES[Number(status) - 1] ?? STATUSES[0];

/** Its reporter and its unit head may, until it is closed. */
export const mayEdit = ({ status, reported_by_id, unit_head_id }: IncidentReport, userId: Id): boolean =>
  Number(status) !== 7 && (sameId(reported_by_id, userId) || sameId(unit_head_id, userId));

// The name of its type alone decides what a report has to tell.
export const isNearMiss = (typeName?: string | null): boolean => comparable(typeName) === 'near miss';
export const isFire = (typeName?: string | null): boolean => comparable(typeName) === 'fire';
export const isSpillage = (typeName?: string | null): boolean => comparable(typeName).includes('spillage');

/** Back to the list of the user's tab bar, which reloads when a report has changed. */
export const toList = tabOf('ir', 'dataUpdateAdminIRInc');
/** Back to where a report was opened. */
export const waysBack = [toNotices, ...toList];

/** The name under which `SentPictures` knows those of a report. */
export const pictureList = (id: Id): string => `incident report ${id}`;

const ordinals =
  'First Second Third Fourth Fifth Sixth Seventh Eighth Ninth Tenth Eleventh Twelfth Thirteenth Fourteenth ' +
  'Fifteenth Sixteenth Seventeenth Eighteenth Nineteenth Twentieth';

/** Counted from 1: "First" to "Twentieth", then "21st". */
export function ordinal(place: number): string {
  const word = ordinals.split(' ')[place - 1];
  if (word) return word;
  const isTeen = place % 100 > 10 && place % 100 < 14;
  return `${place}${(!isTeen && ['', 'st', 'nd', 'rd'][place % 10]) || 'th'}`;
}
