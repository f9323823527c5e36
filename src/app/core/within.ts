/** What the work gives, or the substitute when it takes longer; the work itself goes on. Without a time it may. */
export function within<Result, const Substitute = undefined>(
  milliseconds: number | undefined,
  work: Promise<Result>,
  substitute?: Substitute,
): Promise<Result | Substitute> {
  const late = new Promise<Substitute>(
    (resolve) => milliseconds !== undefined && setTimeout(resolve, milliseconds, substitute),
  );
  return Promise.race([work, late]);
}

/**
 * One limit for steps that follow one another: what exceeds it fails, so that it leads to nothing more when it comes
 * after all.
 */
export function deadline(milliseconds: number) {
  const end = Date.now() + milliseconds;
  return async <Result>(work: Promise<Result>): Promise<Result> => {
    const inTime = work.then((result) => ({ result }));
    const done = await within(Math.max(1, end - Date.now()), inTime);
    if (!done) throw new Error('No answer came in time.');
    return done.result;
  };
}
