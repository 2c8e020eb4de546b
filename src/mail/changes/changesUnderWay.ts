const underWay = new Set<Promise<unknown>>();

/** Follows what the service has yet to hear of, or to answer. */
export function followChange<Result>(change: Promise<Result>): Promise<Result> {
  const end = () => underWay.delete(change);
  underWay.add(change);
  change.then(end, end);
  return change;
}

/** For a logout, after which the service takes nothing more from the account. */
export async function finishChanges(): Promise<void> {
  while (underWay.size > 0) await Promise.allSettled(underWay);
}
