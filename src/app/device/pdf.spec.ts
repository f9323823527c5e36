import { pagesOf } from './pdf';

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

  it('cut only what is taller than a page', () => {
    expect(ends([{ top: 100, bottom: 4000 }, ...lines(5, 20)], 4000)).toEqual([1511, 3022, 4000]);
  });
});
