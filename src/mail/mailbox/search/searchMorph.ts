import { Easing, makeMutable, withTiming } from 'react-native-reanimated';

const OPENING = { duration: 240, easing: Easing.out(Easing.cubic) };
const CLOSING = { duration: 200, easing: Easing.inOut(Easing.cubic) };

/** From 0, the ordinary header and toolbar, to 1, their search form. Both draw themselves from it. */
export const searchMorphProgress = makeMutable(0);

let lastTarget = 0;

export function runSearchMorph(open: boolean): void {
  const target = open ? 1 : 0;
  if (target === lastTarget) return;
  lastTarget = target;
  searchMorphProgress.value = withTiming(target, open ? OPENING : CLOSING);
}

export function resetSearchMorph(): void {
  lastTarget = 0;
  searchMorphProgress.value = 0;
}
