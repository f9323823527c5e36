/*
 * Pins rounding and the empty text: "100,100,10" sums to 210 and gives 70, 62.5 rounds up to 63,
 * and an empty text counts as one zero.
 */
import { meanOf, scoreChart } from './checklist-figures';

describe('checklist figures', () => {
  it.each([
    ['100,50,0', 50],
    ['100,100,10', 70],
    ['33,33,34', 33],
    ['62.5', 63],
    ['', 0],
  ])('the mean of "%s" is %s', (percentages, mean) => expect(meanOf(percentages)).toBe(mean));

  it('names bars by their days', () => {
    expect(scoreChart(['2024-03-07', '2024-03-08'], [5, 6])?.labels).toEqual(['7', '8']);
    expect(scoreChart(['2024-03-07_2024-03-01'], [5])?.labels).toEqual(['1-7']);
    expect(scoreChart([], [])).toBeUndefined();
  });
});
