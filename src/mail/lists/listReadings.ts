const readingsByFolder = new Map<string, Set<Promise<unknown>>>();

/** Remembers, while it lasts, that a list of the folder is being read. */
export function followReading<Answer>(mailbox: string, reading: Promise<Answer>): Promise<Answer> {
  const readings = readingsByFolder.get(mailbox) ?? new Set();
  readingsByFolder.set(mailbox, readings.add(reading));
  return reading.finally(() => {
    readings.delete(reading);
    if (readings.size === 0) readingsByFolder.delete(mailbox);
  });
}

export const isFolderBeingRead = (mailbox: string): boolean => readingsByFolder.has(mailbox);

/** Settles once all lists that are being read now have come and been shown; null when none are. */
export function whenListsAreRead(): Promise<void> | null {
  const readings = [...readingsByFolder.values()].flatMap((ofFolder) => [...ofFolder]);
  if (readings.length === 0) return null;
  // Answers are shown in the same task in which they come.
  return Promise.allSettled(readings).then(() => new Promise((resolve) => setTimeout(resolve)));
}
