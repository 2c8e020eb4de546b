import type { StoreState } from '@/store/state';

type IsShown = (state: StoreState) => boolean;

const covers = new Set<IsShown>();

/** For an area whose page lies over the whole application. It registers while the application starts. */
export function registerCover(isShown: IsShown): void {
  covers.add(isShown);
}

export function isCovered(state: StoreState): boolean {
  for (const isShown of covers) if (isShown(state)) return true;
  return false;
}
