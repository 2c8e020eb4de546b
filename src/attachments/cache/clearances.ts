/**
 * Folders that are being deleted. A deletion takes its time, and a message may be opened again meanwhile: whoever wants
 * to use such a folder waits until it is gone, so that no new file is lost with the old ones.
 */
interface Clearance {
  covers: (folder: string) => boolean;
  done: Promise<unknown>;
}

const underWay = new Set<Clearance>();

/** The work must not reject. */
export async function clearFolders(covers: Clearance['covers'], work: () => Promise<unknown>): Promise<void> {
  const clearance = { covers, done: work() };
  underWay.add(clearance);
  await clearance.done;
  underWay.delete(clearance);
}

/** A deletion waits for the work that it abandons; so such work stops waiting for deletions. */
export async function untilCleared(folder: string, abandonment: AbortSignal): Promise<void> {
  const find = () => (abandonment.aborted ? undefined : [...underWay].find(({ covers }) => covers(folder)));
  for (let clearance = find(); clearance; clearance = find()) await clearance.done;
}
