/*
 * Checks that permit figures become numbers in the right places, in the chart and on the page,
 * even from answers with gaps.
 */
import { hasFigures } from './chart-data';
import { byActivity, byCategory, pageOf } from './permit-figures';

// The `<` after a figure marks where its text ends, so nothing may follow "2" or the bare dash.
it('prints what each stage saw by date, and numbers alone', () => {
  const activity = [[1, '0', 2], [], ['<script>', 3]];
  const html = pageOf(byActivity({ date: ['1', '2', '3'], activity }), 'data:,');
  expect(html).toContain('New Permits - 1, 0, 2<');
  expect(html).toContain('Custodian Approval - <');
  expect(html).toContain('Closed - <');
  expect(html).not.toContain('<script>');
});

it('counts the types of permits, also when an answer lacks some', () => {
  const { chart, figures } = byCategory(['4', 0]);
  expect(chart.series[0].values).toEqual([4, 0, 0, 0, 0]);
  expect(figures.map(({ text }) => text)).toContain('Electrical &amp; Loto Permit - 0');
  expect(hasFigures(byCategory([0, '0']).chart)).toBe(false);
});
