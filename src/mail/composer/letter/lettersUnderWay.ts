const underWay = new Set<Promise<unknown>>();

/** Follows work that a letter's safety depends on. */
export function followLetter<Result>(work: Promise<Result>): Promise<Result> {
  const followed = work.catch(() => {}).finally(() => underWay.delete(followed));
  underWay.add(followed);
  return work;
}

/** Resolves when every letter has arrived, is stored or is on screen again. */
export async function finishLettersUnderWay(): Promise<void> {
  while (underWay.size > 0) await Promise.all(underWay);
}
