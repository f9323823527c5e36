/*
 * Describes the accident charts as rows, each pairing a heading and a kind with an `ask` that
 * queries the server and reshapes the answer into parallel labels and values. The answers differ
 * in shape: some hold two lists, one holds named counts, and the monthly one has to be sorted
 * first. Labels and values are matched by position alone, so both must keep the same order.
 */
import type { Id } from '../core/identifiers';
import { granted, listed } from '../core/rest-api';
import type { ChartRow } from './chart-section';

/** Accident figures are asked for under these names. */
const scope = ({ organisation, plant }: { organisation: Id; plant: Id }) => ({
  orgId: organisation,
  plantid: plant,
});

const months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

/** "Feb-24" as the number of months since year 0. */
function monthNumber(text: string): number {
  // "Dec-23" gives 23 * 12 + 11 = 287 and "Jan-24" gives 288, so the turn of a year sorts rightly.
  const [name, year] = text.split('-');
  return Number(year) * 12 + months.indexOf(name);
}

/** From the oldest month on, whatever year begins among them. */
export function trend({ month, data }: { month: string[] | null; data: Id[] }) {
  // Month and value are paired before sorting, so that they move together; null months give an
  // empty chart.
  const sorted = (month ?? [])
    .map((text, i) => ({ text, value: data[i] }))
    .sort((a, b) => monthNumber(a.text) - monthNumber(b.text));
  return { labels: sorted.map(({ text }) => text.split('-')[0]), values: sorted.map(({ value }) => value) };
}

const manDays =
  (operation: 'getAIRDashboardByDownTime' | 'getAIRDashboardByLocation'): ChartRow['ask'] =>
  async (api, place) => {
    const { data, manDayLost } = listed(await api[operation](scope(place)));
    return { labels: data, values: manDayLost };
  };

export const accidentCharts: ChartRow[] = [
  {
    heading: 'By Incident Type',
    kind: 'doughnut',
    ask: async (api, place) => {
      const { data, count } = listed(await api.getAIRDashboardByIncType(scope(place)));
      return { labels: data.map(({ name }) => name), values: count };
    },
  },
  {
    heading: 'By Incident Cause Category',
    kind: 'doughnut',
    ask: async (api, place) => {
      const { data, count } = listed(await api.getAIRDashboardByIncCause(scope(place)));
      return { labels: data, values: count };
    },
  },
  {
    heading: 'By Person Involved',
    kind: 'pie',
    // This answer is named counts instead of lists, so the labels are written here in the order of
    // the values.
    ask: async (api, place) => {
      const counts = granted(await api.getAIRDashboardByPersonInvolved(scope(place)));
      const { agency, client, contractor, employee, service, visitor } = counts;
      return {
        labels: ['Agency Workers', 'Clients', 'Contractors', 'Employees', 'Service Providers', 'Visitors'],
        values: [agency, client, contractor, employee, service, visitor],
      };
    },
  },
  {
    heading: 'By Incident Trend',
    kind: 'line',
    colour: '#edd436',
    inOnes: true,
    ask: async (api, place) => trend(listed(await api.getAIRDashboardByIncTrend(scope(place)))),
  },
  { heading: 'By Downtime', kind: 'pie', ask: manDays('getAIRDashboardByDownTime') },
  { heading: 'By Location', kind: 'pie', ask: manDays('getAIRDashboardByLocation') },
];
