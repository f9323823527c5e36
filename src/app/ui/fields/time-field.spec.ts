import { clamped, localText } from './time-field';

describe('a time field', () => {
  beforeAll(() => void vi.stubEnv('TZ', 'Asia/Kolkata'));
  afterAll(() => void vi.unstubAllEnvs());

  it.each([
    ['2024-03-05 14:30:00', 'date-time', '2024-03-05T14:30:00'],
    ['2024-03-05T20:00:00.000Z', 'date-time', '2024-03-06T01:30:00'],
    ['2024-03-05T20:00:00.000Z', 'date', '2024-03-06'],
    ['2/7/1971', 'date', '1971-02-07'],
    ['2024-03-05T00:30:00', 'time', '00:30'],
    ['09:05', 'time', '09:05'],
    ['soon', 'date-time', ''],
    ['0000-00-00 00:00:00', 'date', ''],
    [null, 'date-time', ''],
  ] as const)('holds %s, as %s, in local time: %s', (stored, parts, text) => {
    expect(localText(stored, parts)).toBe(text);
  });

  it.each([
    // A day as the border allows all of it.
    ['2024-03-05T23:59:00', '2024-03-05', '2024-03-05', '2024-03-05T23:59:00'],
    ['2024-03-06T10:00:00', undefined, '2024-03-05', '2024-03-05T10:00:00'],
    ['2024-03-04T10:00:00', '2024-03-05', undefined, '2024-03-05T10:00:00'],
    ['2024-03-05T18:00:00', undefined, '2024-03-05T14:07:30', '2024-03-05T14:07:30'],
    ['08:59', '09:00', '18:00', '09:00'],
  ])('%s between %s and %s becomes %s', (value, earliest, latest, text) => {
    expect(clamped(value, earliest, latest)).toBe(text);
  });
});
