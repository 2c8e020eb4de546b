const readingsByFolder = new Map<string, Set<Promise<unknown>>>();

/** Marks the folder as being read until `reading` settles. */
export function followReading<Answer>(mailbox: string, reading: Promise<Answer>): Promise<Answer> {
  const readings = readingsByFolder.get(mailbox) ?? new Set();
  readingsByFolder.set(mailbox, readings.add(reading));
  return reading.finally(() => {
    readings.delete(reading);
    if (readings.size === 0) readingsByFolder.delete(mailbox);
  });
}

export const isFolderBeingRead = (mailbox: string): boolean => readingsByFolder.has(mailbox);

/** Resolves when all current readings have arrived and are on screen; null without any. */
export function whenListsAreRead(): Promise<void> | null {
  const readings = [...readingsByFolder.values()].flatMap((ofFolder) => [...ofFolder]);
  if (readings.length === 0) return null;
  // The store shows an answer in the task in which it arrives.
  return Promise.allSettled(readings).then(() => new Promise((resolve) => setTimeout(resolve)));
}
