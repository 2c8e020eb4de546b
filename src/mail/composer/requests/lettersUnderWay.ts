interface LetterUnderWay {
  work: Promise<unknown>;
  /** The account leaves: nothing waits for the user any more. */
  hurry: () => void;
}

const underWay = new Set<LetterUnderWay>();
const beingWritten = new Set<() => Promise<unknown>>();

/** Follows work that a letter's safety depends on. */
export function followLetter(work: Promise<unknown>, hurry: () => void = () => {}): void {
  const letter = { work: work.catch(() => {}).finally(() => underWay.delete(letter)), hurry };
  underWay.add(letter);
}

/** For a letter on screen, which is saved when its account leaves. Returns the end of it. */
export function followWriting(save: () => Promise<unknown>): () => void {
  beingWritten.add(save);
  return () => {
    beingWritten.delete(save);
  };
}

/** Resolves when every letter has arrived or is stored. */
export async function finishLettersUnderWay(): Promise<void> {
  await Promise.allSettled([...beingWritten].map((save) => save()));
  while (underWay.size > 0) {
    const letters = [...underWay];
    for (const { hurry } of letters) hurry();
    await Promise.all(letters.map(({ work }) => work));
  }
}
