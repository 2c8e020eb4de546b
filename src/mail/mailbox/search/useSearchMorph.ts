import { useEffect } from 'react';
import { Easing, makeMutable, type SharedValue, withTiming } from 'react-native-reanimated';

const OPENING = { duration: 240, easing: Easing.out(Easing.cubic) };
const CLOSING = { duration: 200, easing: Easing.inOut(Easing.cubic) };

const progress = makeMutable(0);
let lastTarget = 0;

/** From 0, the ordinary header and toolbar, to 1, their search form. Both draw themselves from it. */
export const useSearchMorphProgress = (): SharedValue<number> => progress;

function run(open: boolean): void {
  const target = open ? 1 : 0;
  if (target === lastTarget) return;
  lastTarget = target;
  progress.value = withTiming(target, open ? OPENING : CLOSING);
}

function reset(): void {
  lastTarget = 0;
  progress.value = 0;
}

/** Follows the search. Whoever opens or closes it can begin at once, before the screen is drawn anew. */
export function useSearchMorph(isOpen: boolean): (open: boolean) => void {
  useEffect(() => run(isOpen), [isOpen]);
  useEffect(() => reset, []);
  return run;
}
