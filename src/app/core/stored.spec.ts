/*
 * Pins down how the server's stored texts and flags are read, above all that null means nothing
 * stored and undefined means unreadable.
 */
import { isOn, storedJson, storedList } from './stored';

it.each([
  [
    'a text with raw line breaks and tabs',
    '{\n"a": "one\ntwo\r\n\t\\"three\\" \\\\"}',
    { a: 'one\ntwo\r\n\t"three" \\' },
  ],
  ['nothing', null, null],
  ['an empty text', '', null],
  ['the word "undefined"', 'undefined', null],
  ['the word "null"', 'null', null],
  ['a text that is cut off', '{"a": "cut', undefined],
  ['a text that is no JSON', 'Wear a helmet', undefined],
])('reads %s', (_, text, value) => {
  expect(storedJson(text)).toEqual(value);
});

// An object is valid JSON but no list, so it gives undefined, while an empty list stays a list.
it.each([
  ['[{"a": "one\ntwo"}]', [{ a: 'one\ntwo' }]],
  ['[]', []],
  ['', null],
  ['{"a": 1}', undefined],
  ['[1, 2', undefined],
])('reads the list %j', (text, list) => {
  expect(storedList(text)).toEqual(list);
});

it.each([
  [true, [1, '1', true, 'true']],
  [false, [0, '0', false, 'false', 2, '', null, undefined, 'Yes']],
])('a flag is on: %s', (on, flags) => {
  // Comparing whole arrays shows which flag differs.
  expect(flags.map(isOn)).toEqual(flags.map(() => on));
});
