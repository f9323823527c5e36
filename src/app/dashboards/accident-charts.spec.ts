/*
 * Checks that months sort by year before month, and that each value moves along with its label
 * when the order changes.
 */
import { trend } from './accident-charts';

it.each([
  ['over the turn of a year', ['Feb-24', 'Jan-24', 'Dec-23'], ['Dec', 'Jan', 'Feb']],
  ['that ends in December', ['Dec-24', 'Nov-24', 'Oct-24'], ['Oct', 'Nov', 'Dec']],
  ['of two Februaries', ['Feb-24', 'Dec-23', 'Feb-23'], ['Feb', 'Dec', 'Feb']],
])('draws a trend %s from its oldest month on', (_, month, labels) => {
  expect(trend({ month, data: [3, 2, 1] })).toEqual({ labels, values: [1, 2, 3] });
});
