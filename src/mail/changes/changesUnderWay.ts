const underWay = new Set<Promise<unknown>>();

/** Remembers a change until the service has answered. */
export function followChange<Result>(change: Promise<Result>): Promise<Result> {
  const end = () => underWay.delete(change);
  underWay.add(change);
  change.then(end, end);
  return change;
}

/** A logout waits for it: the service accepts nothing from the account afterwards. */
export async function finishChanges(): Promise<void> {
  while (underWay.size > 0) await Promise.allSettled(underWay);
}
