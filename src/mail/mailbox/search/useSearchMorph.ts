import { useEffect } from 'react';
import { Easing, makeMutable, type SharedValue, withTiming } from 'react-native-reanimated';

const OPENING = { duration: 240, easing: Easing.out(Easing.cubic) };
const CLOSING = { duration: 200, easing: Easing.inOut(Easing.cubic) };

const progress = makeMutable(0);
let lastTarget = 0;

/** 0 with the usual header and toolbar, 1 with those of the search. Both draw themselves by this value. */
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

/**
 * Animates the value when the search opens or closes. The returned function starts the animation at once, before React
 * draws the screen again.
 */
export function useSearchMorph(isOpen: boolean): (open: boolean) => void {
  useEffect(() => run(isOpen), [isOpen]);
  useEffect(() => reset, []);
  return run;
}
