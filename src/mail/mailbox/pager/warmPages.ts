/**
 * Beside the page in use, others stay drawn: its neighbours, because they are a swipe away, and those used lately, because
 * their tabs open at once.
 */

const PAGER_WARM_LIMIT = 20;

/** `warm` runs from the page used longest ago to the one used last; folders that are gone leave it. */
export function touchPages(
  warm: readonly string[],
  used: readonly string[],
  folderIds: readonly string[],
): string[] {
  const isFolder = (id: string) => folderIds.includes(id);
  const others = warm.filter((id) => isFolder(id) && !used.includes(id));
  return [...others, ...used.filter(isFolder)].slice(-PAGER_WARM_LIMIT);
}

/** The nearest page that is not warm yet. Once enough are, only the neighbours still take another's place. */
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
