import { dateText, todayText } from '../core/dates';
import { sameEntry } from '../core/identifiers';
import type { ClassicPermitQuestion } from '../core/wire/rows/ptw';
import { type Status, statusOf } from '../ui/lists/status-menu';

interface PermitStatus extends Status {
  /** What its initiator may do with it. */
  menu: readonly string[];
}

/** Where a permit may stand. The server sets it; the app only asks for what the menus offer. */
export const STATUSES: readonly PermitStatus[] = [
  { code: '1', text: 'Open', tone: 'open', menu: ['Suspend'] },
  { code: '2', text: 'In Progress', tone: 'progress', menu: ['Suspend', 'Close'] },
  { code: '3', text: 'Closed', tone: 'closed', menu: [] },
  { code: '4', text: 'Suspended', tone: 'high', menu: [] },
  { code: '5', text: 'Expired', tone: 'high', menu: [] },
  { code: '6', text: 'Extended', tone: 'review', menu: [] },
];

export const CONTRACT_TYPES = [
  { id: 1, name: 'Internal' },
  { id: 2, name: 'Register Vendor' },
  { id: 3, name: 'Un-Register Vendor' },
];

/** Empty where none was chosen. */
export const contractName = (id: unknown): string =>
  CONTRACT_TYPES.find((type) => sameEntry(type.id, id))?.name ?? '';

/** The day, also of a date that comes as a point in time. */
export const day = (date: string | null | undefined) => dateText(date, 'yyyy-MM-dd');

/** From the day after its last one, on this device's calendar. */
function isExpired(lastDay: string | null | undefined): boolean {
  return !!lastDay && day(lastDay) < todayText();
}

/** As the list shows it: there a permit in progress expires by itself, while its details still let it be closed. */
export function listedStatus(permit: {
  permit_status: unknown;
  last_date?: string | null;
}): Status | undefined {
  const isOver = sameEntry(permit.permit_status, 2) && isExpired(permit.last_date);
  return statusOf(STATUSES, isOver ? 5 : permit.permit_status);
}

/** How many days it takes, the first and the last one counted; nothing where they are unknown. */
export function workDays(
  first: string | null | undefined,
  last: string | null | undefined,
): number | undefined {
  // Days of the calendar: where clocks change, some have 23 hours.
  const days = (Date.parse(day(last)) - Date.parse(day(first))) / 86_400_000 + 1;
  return Number.isNaN(days) ? undefined : days;
}

/** The answers to choose from. */
export const optionsOf = ({ option_1, option_2, option_3, option_4 }: ClassicPermitQuestion): string[] =>
  [option_1, option_2, option_3, option_4].filter((option) => !!option) as string[];
