/*
 * Pins down how action points are read from their record, written back and merged. Records with
 * missing or broken parts go through the reader, and a round trip through writer and reader shows
 * which characters get replaced. `merged` is given three states: where the user started, what the
 * user made of it, and what the record holds by now.
 */
import { ActionPoint, merged, readActionPoints, writeActionPoints } from './action-points';

/**
 * `rest` is spread last, so it wins over the defaults, even where it sets a field to `undefined`.
 */
const point = (text: string, rest: Partial<ActionPoint> = {}): ActionPoint => ({
  text,
  done: false,
  assignee: '105',
  files: [],
  ...rest,
});

describe('action points', () => {
  // '~~' splits into three parts with one empty text each, hence one empty point whose flag is
  // neither true nor false. In the attachments, 1 and "1" both mean the second point and the later
  // entry wins; the tilde inside its address survives because the reader joins what follows the
  // third tilde again.
  it.each([
    ['nothing', null, []],
    ['an empty text', '', []],
    ['two tildes', '~~', [point('', { done: undefined, assignee: '' })]],
    [
      'points without attachments',
      'true,false~Mend it,Paint it~105,NA',
      [point('Mend it', { done: true }), point('Paint it', { assignee: 'NA' })],
    ],
    [
      'attachments by position, the last entry of each',
      'false,false~A,B~105,105~[{"id":1,"image":"old"},{"id":"1","image":"http://x/~a,http://x/b"}]',
      [point('A'), point('B', { files: ['http://x/~a', 'http://x/b'] })],
    ],
    ['unreadable attachments', 'false~A~105~[{', [point('A')]],
  ])('reads %s', (_, record, points) => {
    expect(readActionPoints(record)).toEqual(points);
  });

  it('keeps a point one point, whatever was typed', () => {
    const points = [
      point('Stop pump 1, then ~5 min later pump 2'),
      point('B', { files: ['http://x/a,b~1.pdf', 'c'] }),
    ];
    // A bare comma would split the text into two points, and a bare tilde would end the texts
    // early. Texts lose these characters for good, whereas addresses get their percent codes.
    expect(readActionPoints(writeActionPoints(points))).toEqual([
      point('Stop pump 1; then -5 min later pump 2'),
      point('B', { files: ['http://x/a%2Cb%7E1.pdf', 'c'] }),
    ]);
  });

  const before = [point('A'), point('B', { files: ['b'] }), point('C')];
  // In the third case A goes although somebody ticked it, B stays away because they removed it,
  // and their new point comes before the user's own. In the last case the second A is told apart
  // by its place among equal texts, so only that one is ticked.
  it.each([
    [
      'a tick beside one of theirs',
      [point('A', { done: true }), ...before.slice(1)],
      [point('A'), point('B', { done: true, files: ['b'] }), point('C')],
      [point('A', { done: true }), point('B', { done: true, files: ['b'] }), point('C')],
    ],
    [
      'a picture beside theirs, and a point given to somebody',
      [point('A', { assignee: '7' }), point('B', { files: ['b', 'own'] }), point('C')],
      [point('A'), point('B', { files: ['b', 'theirs'] }), point('C', { assignee: '8' })],
      [
        point('A', { assignee: '7' }),
        point('B', { files: ['b', 'theirs', 'own'] }),
        point('C', { assignee: '8' }),
      ],
    ],
    [
      'a removed and a new point beside theirs',
      [point('B', { files: ['b'] }), point('C'), point('own')],
      [point('A', { done: true }), point('C'), point('theirs')],
      [point('C'), point('theirs'), point('own')],
    ],
    [
      'of two with the same text, the right one',
      [point('A'), point('A', { done: true })],
      [point('A'), point('A')],
      [point('A'), point('A', { done: true })],
    ],
  ])('keeps what somebody else has done meanwhile: %s', (_, after, now, points) => {
    expect(merged(before, after, now)).toEqual(points);
  });

  it('lets attachments follow their point when one before it goes', () => {
    // The attachment belongs to C at position 2. Once B is gone C stands at position 1, and the
    // written `id` has to say so.
    const points = readActionPoints('false,false,false~A,B,C~1,2,3~[{"id":2,"image":"c"}]');
    expect(writeActionPoints(points.filter(({ text }) => text !== 'B'))).toBe(
      'false,false~A,C~1,3~[{"id":1,"image":"c"}]',
    );
    expect(writeActionPoints([])).toBe('');
  });
});
