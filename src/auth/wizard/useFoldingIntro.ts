import { useEffect, useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';

export const FOLD_MS = 220;
const RISE = 16;

/** Folds a step's title and subtitle away while the user types a long text below them. */
export function useFoldingIntro(isCompact: boolean) {
  const introProgress = useSharedValue(isCompact ? 0 : 1);
  const [introHeight, setIntroHeight] = useState<number>();
  useEffect(() => {
    introProgress.value = withTiming(isCompact ? 0 : 1, { duration: FOLD_MS });
  }, [isCompact, introProgress]);
  const style = useAnimatedStyle(() => {
    const shown = introProgress.value;
    // While unfolded it has no fixed height, so that its texts fit.
    const isWhole = introHeight === undefined || shown === 1;
    return {
      opacity: shown,
      height: isWhole ? 'auto' : introHeight * shown,
      transform: [{ translateY: RISE * (shown - 1) }],
    };
  }, [introHeight]);
  return {
    style,
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => setIntroHeight(nativeEvent.layout.height),
  };
}
