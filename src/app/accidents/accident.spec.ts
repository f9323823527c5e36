import { dateText } from '../core/dates';
import { mayEdit } from './accident';

const day = (fromNow: number) => dateText(Date.now() + fromNow * 86_400_000, 'yyyy-MM-dd');

describe('mayEdit', () => {
  const report = { id: 1, created_by: 5, responsible_personnel: '17,27', target_date: day(1) };
  const unassigned = { responsible_personnel: null, target_date: null, investigate_further: 1 };

  it.each([
    ['the reporter', {}, '5', true],
    ['one of the responsible', {}, 27, true],
    ['whose number is part of a longer one', {}, 7, false],
    ['on the target day', { target_date: day(0) }, 17, true],
    ['after the target day', { target_date: day(-1) }, 5, false],
    ['the only one responsible, as a number', { responsible_personnel: 17 }, 17, true],
    ['the reporter while nobody is assigned', unassigned, 5, true],
    ['somebody else while nobody is assigned', unassigned, 17, false],
    ['the reporter of what nobody investigates', { ...unassigned, investigate_further: 0 }, 5, false],
    ['nobody, for people 0', { responsible_personnel: 0, created_by: 0 }, 0, false],
  ])('%s', (_who, differs, empId, may) => {
    expect(mayEdit({ ...report, ...differs }, empId)).toBe(may);
  });
});
