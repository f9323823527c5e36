/** What accident reports choose from. */
export const accidentTypes = ['Fall', 'Burn', 'Electric shock', 'Struck by an object', 'Fire'].map(
  (name, i) => ({ id: i + 1, name }),
);

/**
 * Ids count from 1 in this order: Low is 1, High is 3.
 */
export const criticalities = ['Low', 'Medium', 'High'].map((critical, i) => ({ id: i + 1, critical }));

/**
 * Reports refer to these ids, so a new cause belongs at the end.
 */
export const accidentCauses = [
  'Working without protective equipment',
  'Slippery or uneven floor',
  'Machine without a guard',
  'Faulty electrical equipment',
].map((description, i) => ({ id: i + 1, description }));
