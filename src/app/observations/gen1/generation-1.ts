import { Generation } from '../generation';

export const generation1: Generation = {
  list: { title: 'UA/UC List' },
};
