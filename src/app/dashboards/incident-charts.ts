/*
 * Describes the incident charts as rows of heading, kind and question. `ask` builds each question
 * in advance, but the server hears of it when the row's function is called with an API and a
 * place. The answer's counts are then paired by position with the names it brings, or with the
 * fixed ones given here.
 */
import { RestApi, listed } from '../core/rest-api';
import { ChartRow } from './chart-section';

/**
 * Narrows the names to this family of `RestApi` methods, so that a mistyped one fails to compile.
 */
type Operation = Extract<keyof RestApi, `getIRDashboard${string}`>;

/** Some answers bring no names: their counts come in a fixed order. */
const ask =
  (operation: Operation, names?: string[]): ChartRow['ask'] =>
  async (api, { organisation, plant }) => {
    const query = { org_ref_id: organisation, plant_ref_id: plant };
    const { data, count } = listed(await api[operation](query));
    // Fixed names win over those in the answer. With 'Low', 'Medium', 'High', counts of 4, 0, 1
    // mean 4 low and 1 high, so reordering the names would mislabel the counts.
    return { labels: names ?? data, values: count };
  };

export const incidentCharts: ChartRow[] = [
  { heading: 'By Incident Type', kind: 'pie', ask: ask('getIRDashboardByIncType') },
  {
    heading: 'By Injury Severity',
    kind: 'bar',
    ask: ask('getIRDashboardBySeverity', ['Low', 'Medium', 'High']),
  },
  { heading: 'By Nature of Injury', kind: 'pie', ask: ask('getIRDashboardByInjuryNature') },
  { heading: 'By Body Parts', kind: 'pie', ask: ask('getIRDashboardByBodyParts') },
  { heading: 'By Injury Caused By', kind: 'pie', ask: ask('getIRDashboardByInjuryCausedBy') },
  { heading: 'By Department', kind: 'pie', ask: ask('getIRDashboardByDept') },
  {
    heading: 'By Person Involved',
    kind: 'pie',
    colour: ['#2864a8', '#f0da92', '#ef776c'],
    ask: ask('getIRDashboardByPersonInvolved', ['Employees', 'Contractors', 'Others']),
  },
  { heading: 'By Shift', kind: 'bar', ask: ask('getIRDashboardByShift') },
  { heading: 'By Section', kind: 'pie', ask: ask('getIRDashboardBySection') },
  {
    heading: 'By Corrective Action',
    kind: 'bar',
    ask: ask('getIRDashboardByCorrective', ['Open', 'In-Progress', 'Close']),
  },
];
