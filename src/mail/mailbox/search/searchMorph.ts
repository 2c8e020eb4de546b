import { makeMutable, withTiming } from 'react-native-reanimated';

/** From 0, the ordinary header and toolbar, to 1, their search form. */
export const searchMorphProgress = makeMutable(0);

export function runSearchMorph(open: boolean): void {
  searchMorphProgress.value = withTiming(open ? 1 : 0, { duration: open ? 240 : 200 });
}

export function resetSearchMorph(): void {
  searchMorphProgress.value = 0;
}
