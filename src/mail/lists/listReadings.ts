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

/** Settles once all that is being read of the folder now has come and been shown; null when nothing is. */
export function whenFolderIsRead(mailbox: string): Promise<void> | null {
  const readings = readingsByFolder.get(mailbox);
  // Answers are shown in the same task in which they come.
  return readings
    ? Promise.allSettled(readings).then(() => new Promise((resolve) => setTimeout(resolve)))
    : null;
}
