import { formatInstant } from '../core/dates';
import { listedStatus, workDays } from './permit';

const dayFromNow = (days: number) =>
  formatInstant(new Date().setDate(new Date().getDate() + days), 'yyyy-MM-dd');

it.each([
  [2, 0, 'In Progress'],
  ['2', -1, 'Expired'],
  [1, -1, 'Open'],
  [5, 3, 'Expired'],
  [7, -1, undefined],
])('a permit in status %s whose last day is %s days away reads %s', (permit_status, days, text) => {
  expect(listedStatus({ permit_status, last_date: dayFromNow(days) })?.text).toBe(text);
});

it.each([
  ['2024-03-01', '2024-03-01', 1],
  ['2024-03-01', '2024-03-03', 3],
  // Clocks change in between.
  ['2024-03-30T00:00:00', '2024-04-01T12:00:00', 3],
  ['2024-03-02', '2024-03-01', 0],
  ['2024-03-01', null, undefined],
])('from %s to %s are %s days', (first, last, days) => {
  expect(workDays(first, last)).toBe(days);
});
