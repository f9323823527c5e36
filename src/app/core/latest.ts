/**
 * Takes only the answer of the newest request: one that belongs to an earlier choice (another plant,
 * another search) is dropped, and so is its failure.
 */
export function latest<T>(take: (answer: T) => void) {
  let newest = 0;
  return async (request: Promise<T>): Promise<void> => {
    const mine = ++newest;
    try {
      const answer = await request;
      if (mine === newest) take(answer);
    } catch (error) {
      if (mine === newest) throw error;
    }
  };
}
