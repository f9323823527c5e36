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
