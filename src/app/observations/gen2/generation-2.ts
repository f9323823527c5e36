import { Generation } from '../generation';

export const generation2: Generation = {
  list: { title: 'Observation List' },
};
