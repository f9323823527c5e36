import { isDeclared, isSafe, unsafeFirst } from './declaration';

describe('self-declaration', () => {
  const answers = (...options: (string | null)[]) =>
    options.map((selected_options) => ({ selected_options }));

  it.each([
    [['No', 'No', 'No', 'No', 'No'], true],
    [['No', 'No', 'Yes', 'No', 'No'], false],
    [['yes', 'No', 'No', 'No', 'No'], false],
    [['Yesterday', null, 'No', 'No', 'No'], true],
  ])('by the answers %s: safe %s', (options, safe) => {
    expect(isSafe(answers(...options))).toBe(safe);
  });

  it('is none with fewer than five answers', () => {
    expect(isDeclared(answers('No', 'No', 'No', 'No'))).toBe(false);
    expect(isDeclared(answers('No', 'No', 'No', 'No', 'No'))).toBe(true);
  });
});

it('what denies entry is sent before all else', () => {
  const answers = ['No', 'Yes', 'No', 'yes'].map((selected_options, id) => ({ id, selected_options }));
  const sent = unsafeFirst(answers);
  expect(sent.map((group) => group.map(({ id }) => id))).toEqual([
    [1, 3],
    [0, 2],
  ]);
});
