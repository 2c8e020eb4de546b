import type { StoreState } from '@/store/state';

type IsShown = (state: StoreState) => boolean;

const covers = new Set<IsShown>();

/** Registers a page that covers the whole application, such as the lock page. Call it during the start. */
export function registerCover(isShown: IsShown): void {
  covers.add(isShown);
}

export function isCovered(state: StoreState): boolean {
  for (const isShown of covers) if (isShown(state)) return true;
  return false;
}
