/*
 * Answers the charts of the accident dashboard for one plant. Each handler takes the caller's own
 * reports of that plant as list rows, groups them by a name and gives back names and numbers as
 * parallel lists. Nothing is stored here: a chart is counted anew from the rows at each request.
 */
import type { AccidentReport, InjuredPersonEntry } from '../src/app/core/wire/rows/accidents';
import { rowOf } from './accidents';
import { ours, text, type Call, type Fields, type Handlers } from './call';

/**
 * Indexed by the month's number less one.
 */
const months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

const rowsOf = (record: Fields, call: Call): AccidentReport[] =>
  ours(call.data.accidents, call.caller)
    .filter((report) => String(report.plant_ref_id) === text(record['plantid']))
    .map((report) => rowOf(report, call));

/** Adds up under each name what the rows give it. */
function sums(
  rows: AccidentReport[],
  nameOf: (row: AccidentReport) => string,
  valueOf: (row: AccidentReport) => number = () => 1,
): { names: string[]; values: number[] } {
  // A Map keeps the order in which names first appear, so the order of the rows decides the order
  // of the chart.
  const totals = new Map<string, number>();
  for (const row of rows) totals.set(nameOf(row), (totals.get(nameOf(row)) ?? 0) + valueOf(row));
  // Both lists come from the same Map, so values[i] belongs to names[i].
  return { names: [...totals.keys()], values: [...totals.values()] };
}

const typeOf = (row: AccidentReport) => row.name ?? 'Unknown';
/**
 * A row without a usable number counts as 0; otherwise one NaN would spoil the whole sum.
 */
const manDaysOf = (row: AccidentReport) => Number(row.no_of_man_day_lost) || 0;

export const accidentDashboard: Handlers = {
  'accident/dashboard/inc_type'(record, call) {
    const { names, values } = sums(rowsOf(record, call), typeOf);
    return { data: names.map((name) => ({ name })), count: values };
  },
  'accident/dashboard/incCause'(record, call) {
    const { names, values } = sums(rowsOf(record, call), (row) => row.description ?? 'Others');
    return { data: names, count: values };
  },
  'accident/dashboard/incTrend'(record, call) {
    // These times are written year first with padded parts, so comparing them as text sorts them
    // by time.
    const newestFirst = rowsOf(record, call).sort((a, b) =>
      b.incident_date_time!.localeCompare(a.incident_date_time!),
    );
    // '2024-03-07T09:05:00' becomes 'Mar-24'. Since the rows are sorted, the months come out
    // newest first.
    const { names, values } = sums(newestFirst, (row) => {
      const [year, month] = row.incident_date_time!.split('-');
      return `${months[Number(month) - 1]}-${year.slice(2)}`;
    });
    return { month: names, data: values };
  },
  'accident/dashboard/downtime'(record, call) {
    const { names, values } = sums(rowsOf(record, call), typeOf, manDaysOf);
    return { data: names, manDayLost: values };
  },
  'accident/dashboard/location'(record, call) {
    const { names, values } = sums(rowsOf(record, call), (row) => row.area_name ?? 'Unknown', manDaysOf);
    return { data: names, manDayLost: values };
  },
  'accident/dashboard/person_involved'(record, call) {
    // A row holds its injured persons as JSON text, '[]' where nobody was named, so parsing works
    // without a response too.
    const injured = rowsOf(record, call).flatMap(
      (row) => JSON.parse(row.accident_response!) as InjuredPersonEntry[],
    );
    const count = (kind: string) => injured.filter((person) => person.person_involved === kind).length;
    return {
      agency: count('Agency Workers'),
      client: count('Client'),
      contractor: count('Contractors'),
      employee: count('Employee'),
      service: count('Service Provider'),
      visitor: count('Visitor'),
    };
  },
};
