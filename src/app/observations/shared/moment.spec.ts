import { clockText, daysUpTo, instantOf, momentOf, spinners } from './moment';

describe('a moment', () => {
  it.each([
    [[2024, 2, 5, 9, 7], '09:07 AM', '2024-03-5 09:07:00'],
    [[2024, 2, 5, 0, 30], '12:30 AM', '2024-03-5 0:30:00'],
    [[2024, 11, 31, 12, 0], '12:00 PM', '2024-12-31 12:00:00'],
    [[2024, 11, 31, 23, 59], '11:59 PM', '2024-12-31 23:59:00'],
  ] as const)('%j shows as %s and travels as %s', ([year, month, day, hour, minute], shown, sent) => {
    const time = new Date(year, month, day, hour, minute);
    const moment = momentOf(time);
    const [hours, minutes, half] = (['hour', 'minute', 'half'] as const).map(
      (part) => spinners[part][moment[part]],
    );
    expect(`${hours}:${minutes} ${half}`).toBe(shown);
    expect(clockText(moment)).toBe(sent);
    expect(instantOf(moment)).toEqual(time);
  });

  it('is chosen from eight days, also across the new year', () => {
    const days = daysUpTo(new Date(2025, 0, 2, 15, 0));
    expect(days).toHaveLength(8);
    expect(days[0]).toEqual(new Date(2025, 0, 2));
    expect(days[7]).toEqual(new Date(2024, 11, 26));
  });
});
