/**
 * Which pages stay drawn beside the one in use: its neighbours, which are a swipe away, and those used lately, so that
 * their tabs open at once.
 */

const PAGER_WARM_LIMIT = 20;

/** `warm` lists the pages from the one used longest ago to the latest. Deleted folders are removed from it. */
export function touchPages(
  warm: readonly string[],
  used: readonly string[],
  folderIds: readonly string[],
): string[] {
  const isFolder = (id: string) => folderIds.includes(id);
  const others = warm.filter((id) => isFolder(id) && !used.includes(id));
  return [...others, ...used.filter(isFolder)].slice(-PAGER_WARM_LIMIT);
}

/** The nearest page that isn't drawn yet. When the limit is reached, only neighbours still replace other pages. */
export function pickPageToWarm(
  warm: readonly string[],
  folderIds: readonly string[],
  position: number,
): string | undefined {
  const reach = warm.length < PAGER_WARM_LIMIT ? folderIds.length : 1;
  for (let distance = 0; distance <= reach; distance += 1) {
    const next = [folderIds[position - distance], folderIds[position + distance]].find(
      (id) => id !== undefined && !warm.includes(id),
    );
    if (next !== undefined) return next;
  }
  return undefined;
}
