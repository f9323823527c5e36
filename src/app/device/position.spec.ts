import { readPosition } from './position';

it.each([
  ['22.57,88.36', ',', { latitude: 22.57, longitude: 88.36 }],
  ['22.57-88.36', '-', { latitude: 22.57, longitude: 88.36 }],
  ['null,null', ',', undefined],
  ['0,0', ',', undefined],
  ['22.57', ',', undefined],
  ['22.57,', ',', undefined],
  ['', ',', undefined],
  [null, ',', undefined],
])('reads %s', (text, separator, position) => {
  expect(readPosition(text, separator)).toEqual(position);
});
