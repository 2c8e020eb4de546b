/**
 * Folders that are being deleted. The user may open a message again during the deletion. New files for it are written
 * only afterwards, or they would be deleted, too.
 */
interface FolderDeletion {
  covers: (folder: string) => boolean;
  done: Promise<unknown>;
}

const underWay = new Set<FolderDeletion>();

/** Runs `work`, which deletes the folders chosen by `covers` and must not reject. */
export async function deleteFolders(
  covers: FolderDeletion['covers'],
  work: () => Promise<unknown>,
): Promise<void> {
  const deletion = { covers, done: work() };
  underWay.add(deletion);
  await deletion.done;
  underWay.delete(deletion);
}

/** Waits until the folder is deleted. Downloads that the deletion itself has stopped don't wait: it waits for them. */
export async function untilDeleted(folder: string, abandonment: AbortSignal): Promise<void> {
  const find = () => (abandonment.aborted ? undefined : [...underWay].find(({ covers }) => covers(folder)));
  for (let deletion = find(); deletion; deletion = find()) await deletion.done;
}
