/*
 * Builds the queries for observation figures from a scope, and turns the answers into `ChartData`
 * and bar widths. Nothing here calls the server or keeps state: the caller sends a query, then
 * passes the answer to the matching function. Lists that are absent or null become empty ones, so
 * a partial answer still gives a chart object, which the caller can filter out.
 */
import type { RestApi } from '../core/rest-api';
import { clause } from '../core/wire/list-query';
import type { ObservationCounts } from '../core/wire/rows/observations';
import { ChartData } from './chart-data';
import { ALL_AREAS, Scope } from './scope';

type Counts = Record<keyof ObservationCounts, number>;

/** Counts may come as texts. */
export const readCounts = (row: ObservationCounts) =>
  Object.fromEntries(Object.entries(row).map(([name, count]) => [name, Number(count)])) as Counts;

const column = (name: string, value: unknown) => clause('incident_details', name, value);

/**
 * "All areas" is expressed by leaving the area condition out, not by a value to compare with.
 */
export const inPlace = ({ plant, area }: Scope) => [
  column('plant_ref_id', plant),
  ...(area === ALL_AREAS.id ? [] : [column('area_ref_id', area)]),
];

/**
 * Without chosen days both dates go out as empty texts, and the place alone narrows the counts.
 */
export const countsQuery = (scope: Scope) => ({
  startDate: scope.days ? `${scope.days.first} 00:01` : '',
  endDate: scope.days ? `${scope.days.last} 23:59` : '',
  orgId: scope.organisation,
  whereData: [column('organization_ref_id', scope.organisation), ...inPlace(scope)],
});

/**
 * What each employee of one area has to do; nothing while no area is chosen. The server joins two of the texts to
 * its own query as they are: nothing gets into them but dates and the area's number.
 */
export function employeesQuery({ organisation, plant, area, days }: Scope) {
  const dates = days ? [days.first, days.last] : [];
  // The anchors make the whole text match, so "311 OR 1=1" fails although it starts with digits.
  // The id for all areas has to fail as well: that is how no chosen area ends in `undefined`.
  // Without days there are no dates to check, and `every` holds on an empty list.
  const isSound = /^\d+$/.test(String(area)) && dates.every((date) => /^\d{4}-\d\d-\d\d$/.test(date));
  if (!isSound) return undefined;
  // The text starts with AND because it continues a condition of the server's. It is empty without
  // days; the area then travels in `area_ref_id` alone.
  const during = (time: string) =>
    days ? ` AND DATE(${time}) BETWEEN '${days.first}' AND '${days.last}' AND area_ref_id = ${area}` : '';
  return {
    area_ref_id: area,
    observation_type: 3,
    organization_ref_id: organisation,
    plant_ref_id: plant,
    wheredata: during('incident_details.created_at'),
    assignData: during('inc_status_response.assigned3_date_time'),
  };
}

export type Severity = 'High' | 'Medium' | 'Low';

interface SeverityBar {
  name: Severity;
  count: number;
  /** In percent of its row; 0 for no bar. */
  width: number;
}

/** The longest bar never fills its row, and the short ones are long enough to be seen. */
export function severityBars({ high, medium, low }: Pick<Counts, 'high' | 'medium' | 'low'>): SeverityBar[] {
  const most = Math.max(high, medium, low);
  // The padding keeps the longest bar below 100 percent: a highest count of 6 gives 6 of 11, or 54
  // percent, and one of 5 gives 5 of 7, or 71. It also keeps the divisor above 0 when all counts
  // are 0.
  const scale = most + (most > 5 ? 5 : 2);
  const bar = (name: Severity, count: number, small: number, raised: number): SeverityBar => {
    // Counts of 6, 1 and 1 give 54, 9 and 9 before raising. The medium 9 is under 20 and becomes
    // 22, the low 9 is under 10 and becomes 15. A width of 0 is left alone, so that no bar stands
    // for no count.
    const width = Math.floor((count * 100) / scale);
    return { name, count, width: width > 0 && width < small ? raised : width };
  };
  return [bar('High', high, 10, 18), bar('Medium', medium, 20, 22), bar('Low', low, 10, 15)];
}

/**
 * Labels, values and colours match by position, UC first in all three.
 */
export const byKind = ({ ua, uc }: Counts): ChartData => ({
  heading: `UA/UC : ${ua + uc}`,
  kind: 'pie',
  labels: ['UC', 'UA'],
  series: [{ values: [uc, ua], colour: ['#3140b5', '#44c8f5'] }],
});

/** The first generation knows no review. */
export function byStatus({ open, inprocess, review, close }: Counts, generation: number): ChartData {
  const [labels, values] =
    generation > 1
      ? [
          ['Open', 'In progress', 'Review', 'Close'],
          [open, inprocess, review, close],
        ]
      : [
          ['Open', 'In progress', 'Close'],
          [open, inprocess, close],
        ];
  return { heading: 'By Status', kind: 'line', labels, series: [{ values }] };
}

/** Each list of an answer may be absent or null. */
type Lists<Operation extends () => Promise<unknown>> = Nullable<Awaited<ReturnType<Operation>>>;
type Nullable<Answer> = { [Field in keyof Answer]?: Answer[Field] | null };

/**
 * One answer carries both groupings: `data1` by area and `data` by category.
 */
type Groups = Lists<RestApi['getStatsByArea']>;

export const byArea = ({ data1 }: Groups): ChartData => ({
  heading: 'By Area',
  kind: 'doughnut',
  labels: (data1 ?? []).map(({ name }) => name),
  series: [{ values: (data1 ?? []).map(({ area_count }) => area_count) }],
});

export const byCategory = ({ data }: Groups): ChartData => ({
  heading: 'By Category',
  kind: 'pie',
  labels: (data ?? []).map(({ inc_cat_name }) => inc_cat_name),
  series: [{ values: (data ?? []).map(({ incident_count }) => incident_count) }],
});

type Users = Lists<RestApi['getUAUC2StatsByAssignedUsers']>;

/**
 * The series name no stack, so on the stacked axes they pile up into a single bar for each user.
 */
export const byAssignedUser = ({ emp_name, opens, in_progress, review, closed }: Users): ChartData => ({
  heading: 'By Assigned User',
  kind: 'bar',
  labels: emp_name ?? [],
  series: [
    { name: 'Open', values: opens ?? [], colour: '#addfe1' },
    { name: 'In Progress', values: in_progress ?? [], colour: '#f6cf76' },
    { name: 'Review', values: review ?? [], colour: '#7ffc03' },
    { name: 'Close', values: closed ?? [], colour: '#874491' },
  ],
});

type Employees = Lists<RestApi['getUAUC3StatsByAssignedEmployees']>;

/**
 * Two stacks give each employee two bars side by side: the severities piled up, and the total next
 * to them. In one stack the total would be added on top of its own parts.
 */
export const byAssignedEmployee = ({ data, high, med, low, total_assigned }: Employees): ChartData => ({
  heading: 'By Assigned Employees',
  kind: 'bar',
  labels: data ?? [],
  series: [
    { name: 'High', values: high ?? [], colour: '#addfe1', stack: 'severity' },
    { name: 'Medium', values: med ?? [], colour: '#f6cf76', stack: 'severity' },
    { name: 'Low', values: low ?? [], colour: '#7ffc03', stack: 'severity' },
    { name: 'Assigned', values: total_assigned ?? [], colour: '#3ffc03', stack: 'assigned' },
  ],
});
