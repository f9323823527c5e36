/** Whether two values say the same, such as rows that the server gives anew. */
export const alike = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);
