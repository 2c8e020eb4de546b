/** Beyond the page in view and its neighbours, pages used lately stay mounted, so that a tab opens on a drawn list. */

const MAX_WARM_PAGES = 20;
const RADIUS = 1;

/** The places around each centre, the first centre's first. */
export function getWindow(centres: readonly number[], count: number): number[] {
  const places = centres.flatMap((centre) =>
    Array.from({ length: 2 * RADIUS + 1 }, (_, offset) => centre - RADIUS + offset),
  );
  return [...new Set(places)].filter((place) => place >= 0 && place < count);
}

/** `warm` runs from the page used longest ago to the one used last; folders that are gone leave it. */
export function touchPages(
  warm: readonly string[],
  used: readonly string[],
  folderIds: readonly string[],
): string[] {
  const isFolder = (id: string) => folderIds.includes(id);
  const others = warm.filter((id) => isFolder(id) && !used.includes(id));
  return [...others, ...used.filter(isFolder)].slice(-MAX_WARM_PAGES);
}

/** The nearest page that is not warm yet, or nothing once enough are. */
export function pickPageToWarm(
  warm: readonly string[],
  folderIds: readonly string[],
  position: number,
): string | undefined {
  if (warm.length >= Math.min(folderIds.length, MAX_WARM_PAGES)) return undefined;
  const distance = (id: string) => Math.abs(folderIds.indexOf(id) - position);
  return folderIds.filter((id) => !warm.includes(id)).sort((a, b) => distance(a) - distance(b))[0];
}
