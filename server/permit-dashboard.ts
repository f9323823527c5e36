import type { PermitRow } from '../src/app/core/wire/rows/eptw';
import { PERMIT_TYPES } from '../src/app/eptw/permit';
import { stagesOf, type Stage } from '../src/app/eptw/steps';
import { ours, text, type Call, type Fields, type Handlers } from './call';
import type { Permit } from './permits';
import { plantDay } from './plant-time';

/** In the order of the chart, each with its name among the counts and the date on which a permit came there. */
const stages: [stage: Stage | 'new', count: string, date: keyof PermitRow][] = [
  ['new', 'create', 'date_time'],
  ['custodian', 'custodian_approval', 'assignCreate'],
  ['issuer', 'issuer_approval', 'issuer_response_date'],
  ['review', 'initiator_review', 'review_date'],
  ['gas test', 'gas_tester', 'gas_tester_date'],
  ['isolation', 'isolator', 'isolator_resp_date'],
  ['restoration', 'energy_res', 'isolator_energy_date'],
  ['closed', 'closed', 'close_date'],
];

const permitsOf = (record: Fields, { data, caller }: Call): Permit[] =>
  ours(data.permits, caller).filter((permit) => String(permit.plant_ref_id) === text(record['plant_ref_id']));

/** Where a permit stands now; a cancelled one stands nowhere. */
const stageOf = (permit: Permit): Stage | 'new' | undefined =>
  permit.status === null ? 'new' : stagesOf(permit)[Number(permit.status) - 1];

/** The plant's day of a moment, which phones give by the plant's clock. */
const dayOf = (date: string) => (date.includes('T') ? plantDay(date) : date.slice(0, 10));

export const permitDashboard: Handlers = {
  'eptw/dashboard/count'(record, call) {
    const now = permitsOf(record, call).map(stageOf);
    return Object.fromEntries(
      stages.map(([stage, count]) => [count, now.filter((one) => one === stage).length]),
    );
  },
  'eptw/dashboard/permitType'(record, call) {
    const permits = permitsOf(record, call);
    return {
      data: PERMIT_TYPES.map(
        ({ id }) => permits.filter(({ permit_type }) => Number(permit_type) === id).length,
      ),
    };
  },
  'eptw/dashboard/activity'(record, call) {
    const permits = permitsOf(record, call);
    const days = stages.map(([, , date]) =>
      permits.flatMap((permit) => (permit[date] ? [dayOf(text(permit[date]))] : [])),
    );
    const date = [...new Set(days.flat())].sort().slice(-10);
    return {
      date,
      activity: days.map((moved) => date.map((day) => moved.filter((one) => one === day).length)),
    };
  },
};
