/*
 * Checks the pure functions behind the observation charts: bar widths, the dates and conditions
 * sent to the server, and charts made from answers with gaps. No server or component is involved;
 * the query tests vary one shared scope by spreading changes over it.
 */
import { hasFigures } from './chart-data';
import {
  byArea,
  byAssignedEmployee,
  byAssignedUser,
  byCategory,
  countsQuery,
  employeesQuery,
  severityBars,
} from './observation-figures';

// The rows cover both paddings of the scale, raised short bars, a share that rounds down to 0,
// ties, and no counts at all.
it.each([
  { counts: [6, 1, 1], widths: [54, 22, 15] },
  { counts: [10, 3, 1], widths: [66, 20, 15] },
  { counts: [100, 15, 1], widths: [95, 22, 0] },
  { counts: [5, 5, 5], widths: [71, 71, 71] },
  { counts: [3, 0, 1], widths: [60, 0, 20] },
  { counts: [0, 0, 0], widths: [0, 0, 0] },
])('$counts severe ones give bars of $widths percent', ({ counts: [high, medium, low], widths }) => {
  expect(severityBars({ high, medium, low }).map(({ width }) => width)).toEqual(widths);
});

const scope = { organisation: 3, plant: 31, area: 311, days: { first: '2024-01-05', last: '2024-12-30' } };

it('counts whole days, and all of them without dates', () => {
  const { startDate, endDate } = countsQuery(scope);
  expect([startDate, endDate]).toEqual(['2024-01-05 00:01', '2024-12-30 23:59']);
  const all = countsQuery({ ...scope, days: null });
  expect([all.startDate, all.endDate]).toEqual(['', '']);
  expect(employeesQuery(scope)?.wheredata).toContain("'2024-01-05' AND '2024-12-30' AND area_ref_id = 311");
  expect(employeesQuery({ ...scope, days: null })?.wheredata).toBe('');
});

// Each row replaces one field of the sound scope, so the refusal can come from that field alone.
it.each([
  { area: 'All' },
  { area: '311 OR 1=1' },
  { days: { first: "2024-01-05' OR '1", last: '2024-12-30' } },
  { days: { first: '2024-01-05', last: "2024-12-30'--" } },
])('asks nothing about employees with %o', (unsound) => {
  expect(employeesQuery({ ...scope, ...unsound })).toBeUndefined();
});

// `hasFigures` has to drop the charts with empty lists, and accept a count that came as text.
it('draws areas when the answers lack everything else', () => {
  const charts = [
    byArea({ data1: [{ name: 'Switchyard', area_count: '2' }] }),
    byCategory({ data: null }),
    byAssignedUser({ emp_name: null, opens: null }),
    byAssignedEmployee({}),
  ];
  expect(charts.filter(hasFigures).map(({ heading }) => heading)).toEqual(['By Area']);
});
