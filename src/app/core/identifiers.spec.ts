/*
 * Pins down when two identifiers count as equal, and the shape of new ones.
 */
import { createUniqueIdForEPTW, createUniqueIdForIR, sameEntry, sameId } from './identifiers';

// Both sides are compared as texts, so 7 equals '7' but '07' doesn't; two missing values don't
// match either.
it.each([
  [7, '7', true],
  [-1, '-1', true],
  ['7', '07', false],
  [null, null, false],
  [undefined, null, false],
  ['', '', false],
  [0, '0', false],
  ['0', '0', false],
])('%o and %o are the same identifier: %o', (a, b, same) => {
  expect(sameId(a, b)).toBe(same);
});

it.each([
  [0, '0', true],
  [0, null, false],
  ['', undefined, false],
])('%o and %o are the same entry: %o', (a, b, same) => {
  expect(sameEntry(a, b)).toBe(same);
});

it('draws new identifiers from letters and digits', () => {
  expect(createUniqueIdForIR()).toMatch(/^AIR-ABCD[A-Za-z0-9]{10}$/);
  expect(createUniqueIdForEPTW()).toMatch(/^EPTW-[A-Za-z0-9]{10}$/);
});
