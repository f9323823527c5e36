import { Generation } from '../generation';

export const generation3: Generation = {
  list: { title: 'Observation List' },
};
