/*
 * Pins down the texts and day counts that the date helpers give. The group runs in the zone
 * Asia/Kolkata, 5:30 ahead of UTC, so the results do not depend on the zone of the machine.
 */
import {
  daysSince,
  formatInstant,
  getFormattedDateFromZulu,
  getFormattedDateInFormat,
  getFormattedDateTimeInFormat,
  getddMMyyyyhhmmssFormattedDate,
  getyyyyMMddHHmmssFormattedDateTimeFromZuluTime,
  storedTime,
  timeText,
} from './dates';

describe('dates', () => {
  beforeAll(() => void vi.stubEnv('TZ', 'Asia/Kolkata'));
  afterAll(() => void vi.unstubAllEnvs());

  // Only instants with a zone are shifted: 20:00Z on 30 December becomes 01:30 on the 31st. A date
  // alone means local midnight, not midnight in UTC, which would show as 05:30.
  it.each([
    ['2024-03-05T09:00:00.000Z', 'dd-MM-yyyy hh:mm aa', '05-03-2024 02:30 PM'],
    ['2024-03-05T14:30:00', 'dd-MM-yy | HH:mm', '05-03-24 | 14:30'],
    ['2024-03-05 14:30:00', 'MMM d, y HH:mm:ss', 'Mar 5, 2024 14:30:00'],
    ['2024-03-05', 'yyyy-MM-dd HH:mm', '2024-03-05 00:00'],
    ['2024-12-30T20:00:00Z', 'dd/MM/yyyy hh:mm aa', '31/12/2024 01:30 AM'],
    ['2024-12-30T12:05', 'hh:mm aa', '12:05 PM'],
  ])('shows %s as %s: %s', (instant, pattern, text) => {
    expect(formatInstant(instant, pattern)).toBe(text);
  });

  it('puts the 24-hour clock beside AM or PM on cards', () => {
    expect(getFormattedDateFromZulu('2024-03-05T09:00:00Z')).toBe('05-03-2024 | 14:30 PM');
  });

  // The helpers differ for null: two kinds of empty result, null and the empty text, are both
  // expected.
  it('has nothing to show for a missing date, and an error for what is none', () => {
    expect([null, undefined, ''].map(getFormattedDateInFormat)).toEqual([null, null, null]);
    expect([null, ''].map(getyyyyMMddHHmmssFormattedDateTimeFromZuluTime)).toEqual(['', '']);
    expect([null, ''].map(getddMMyyyyhhmmssFormattedDate)).toEqual([null, '']);
    expect(() => getFormattedDateTimeInFormat('soon')).toThrow();
  });

  // 07:35Z plus 5:30 is 13:05, shown as 1:05 PM; 18:45Z passes midnight and keeps 00 as its hour.
  // Month 13 makes no date, so its parts are only rearranged, without a shift.
  it.each([
    ['2024-12-30T07:35:00.000Z', '30.12.2024 | 1:05 PM'],
    ['2024-04-04T18:45:00+00:00', '05.04.2024 | 00:15 AM'],
    ['2024-13-05T07:35:00Z', '05.13.2024 | 07:35 AM'],
    ['2024-03-05 09:05:00', '05.03.2024 | 09:05 AM'],
    ['2024-03-05 12:00:00', '05.03.2024 | 12:00 PM'],
    [null, ''],
  ])('shows the stored time %s as %s', (stored, text) => {
    expect(storedTime(stored)).toBe(text);
  });

  // A full instant is shifted, a bare time just loses its seconds, and other text comes back
  // unchanged.
  it.each([
    ['22:00:00', '22:00'],
    ['09:05', '09:05'],
    ['2024-03-05T20:00:00.000Z', '01:30'],
    ['at noon', 'at noon'],
    [null, ''],
  ])('shows the time of day %s as %s', (stored, text) => {
    expect(timeText(stored)).toBe(text);
  });

  // Part days are dropped, so 25 hours count as 1. An instant one hour ahead gives 0, as do a
  // missing and an unreadable one.
  it('counts whole days', () => {
    const ago = (hours: number) => new Date(Date.now() - hours * 3_600_000).toISOString();
    expect([ago(-1), ago(23), ago(25), ago(72), null, 'soon'].map(daysSince)).toEqual([0, 0, 1, 3, 0, 0]);
  });
});
