/** For signals whose values come again and again from the server: what comes unchanged is no change. */
export const alike = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);
