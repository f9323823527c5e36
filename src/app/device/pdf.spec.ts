import { pagesOf, withNext, writable } from './pdf';

const lines = (count: number, height: number, top = 0) =>
  Array.from({ length: count }, (_, i) => ({ top: top + i * height, bottom: top + (i + 1) * height }));

const ends = (pieces: Parameters<typeof pagesOf>[0], end: number) =>
  pagesOf(pieces, end).map(({ bottom }) => bottom);

describe('pages of a PDF', () => {
  it('end above the line that they would cut', () => {
    expect(ends(lines(100, 20), 2000)).toEqual([1500, 2000]);
    // By a part of a pixel neighbours may overlap.
    expect(ends(lines(100, 18.4), 1840)[0]).toBeCloseTo(18.4 * 82);
    expect(ends(lines(10, 20), 200)).toEqual([200]);
    expect(ends([], 0)).toEqual([]);
  });

  it('end above a picture beside the text, and above the one that this would cut in turn', () => {
    const pictures = [
      { top: 1400, bottom: 1600 },
      { top: 1300, bottom: 1450 },
    ];
    expect(ends([...lines(100, 20), ...pictures], 2000)).toEqual([1300, 2000]);
  });

  it('never end with a heading: it goes with the first line below it', () => {
    const pieces = lines(100, 20);
    const headings = [pieces[73], pieces[74]].map((heading) => withNext(heading, pieces));
    expect(ends([...pieces, ...headings], 2000)).toEqual([1460, 2000]);
  });

  it('cut only what is taller than a page', () => {
    expect(ends([{ top: 100, bottom: 4000 }, ...lines(5, 20)], 4000)).toEqual([1511, 3022, 4000]);
  });
});

it.each([
  ['Valve 3/4 "new".pdf', 'Valve 3-4 -new-.pdf'],
  [`${'क'.repeat(90)}.pdf`, `${'क'.repeat(65)}.pdf`],
])('the file of %s has a name that every device takes', (name, expected) => {
  expect(writable(name)).toBe(expected);
  expect(new TextEncoder().encode(writable(name)).length).toBeLessThanOrEqual(200);
});
