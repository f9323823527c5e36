/** Whether two values say the same, such as rows that the server gives anew. */
export const alike = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/**
 * The same for what somebody else may have saved since. An edit that changes nothing still writes null as "" or [],
 * nobody as 0 or null, numbers as texts, and what it knows of a person in another order.
 */
export const readAlike = (one: unknown, other: unknown) =>
  JSON.stringify(one, told) === JSON.stringify(other, told);

function told(_: string, value: unknown): unknown {
  const text = String(value ?? '').trim();
  if (!text || text === '0') return undefined;
  if (typeof value !== 'object') return text;
  return Array.isArray(value) ? value : Object.fromEntries(Object.entries(value!).sort());
}
