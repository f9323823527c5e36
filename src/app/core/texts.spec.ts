import { cleaned, joined } from './texts';

it('shows nothing where a record says nothing, in whichever way', () => {
  expect([null, undefined, 'null', '-NA-', 'NA', 0].map(cleaned)).toEqual(['', '', '', '', 'NA', '0']);
  expect([null, [], ['-NA-'], ['Fire', 'Smoke']].map(joined)).toEqual(['', '', '', 'Fire, Smoke']);
});
