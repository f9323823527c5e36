import type { IncidentReport } from '../core/wire/rows/incidents';
import { isFire, isNearMiss, isSpillage, mayEdit, ordinal, statusLook } from './incident';

test.each([
  [' near MISS ', [true, false, false]],
  ['Fire', [false, true, false]],
  ['Fire and spillage', [false, false, true]],
  [undefined, [false, false, false]],
])('the type named "%s" is near miss, fire, spillage: %s', (name, classes) => {
  expect([isNearMiss(name), isFire(name), isSpillage(name)]).toEqual(classes);
});

test.each([
  [{ reported_by_id: 301, unit_head_id: '305', status: 6 }, [true, true, false]],
  [{ reported_by_id: '301', unit_head_id: null, status: '1' }, [true, false, false]],
  [{ reported_by_id: 301, unit_head_id: 305, status: '7' }, [false, false, false]],
])('%s may be edited by 301, 305, nobody: %s', (fields, answers) => {
  const report = fields as IncidentReport;
  expect(['301', '305', ''].map((user) => mayEdit(report, user))).toEqual(answers);
});

test('an unknown status counts as just reported', () => {
  expect(['7', 9, null].map((status) => statusLook({ id: 1, status }).text)).toEqual([
    'Close',
    'Incident Reported',
    'Incident Reported',
  ]);
});

test('places are words up to twenty', () => {
  expect([1, 20, 21, 22, 23, 24, 111, 112, 113, 121].map(ordinal)).toEqual(
    'First Twentieth 21st 22nd 23rd 24th 111th 112th 113th 121st'.split(' '),
  );
});
