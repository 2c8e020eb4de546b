const PATIENCE_MS = 3000;

/** Undefined when the work takes longer: nobody is kept waiting over a dead network. It goes on by itself. */
export async function waitPatiently<Result>(
  work: PromiseLike<Result>,
  patienceMs = PATIENCE_MS,
): Promise<Result | undefined> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const patience = new Promise<undefined>((resolve) => {
    timer = setTimeout(() => resolve(undefined), patienceMs);
  });
  const result = await Promise.race([work, patience]);
  clearTimeout(timer);
  return result;
}
