import { useEffect, useRef, useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import { Easing, useSharedValue, withSpring, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { runWhenIdle } from '@/platform/idle';
import { useStableCallback } from '@/ui/hooks';
import { getShrinkage } from './panelMeasures';

const UNFOLD = { damping: 20, stiffness: 230, mass: 0.9 };
const FOLD = { duration: 280, easing: Easing.bezier(0.4, 0, 0.2, 1) };
const RESIZE = { duration: 220, easing: Easing.bezier(0.2, 0, 0, 1) };

/** Folds the panel out of the pill and back, and keeps it as high as what it holds. */
export function usePanelFold(open: boolean, onClosed: (() => void) | undefined) {
  const progress = useSharedValue(0);
  const height = useSharedValue(0);
  /** What the content measures, or will once the rows that are going have gone. */
  const known = useRef(0);
  const isWaitingForHeight = useRef(false);
  const goingRows = useRef(new Set<string>());
  const reportClosed = useStableCallback(() => onClosed?.());

  // A screen that is coming in does not pay for a panel that nobody has asked for.
  const [isMounted, setMounted] = useState(open);
  if (open && !isMounted) setMounted(true);
  useEffect(() => (isMounted ? undefined : runWhenIdle(() => setMounted(true))), [isMounted]);

  useEffect(() => {
    if (!isMounted) return;
    isWaitingForHeight.current = open && known.current === 0;
    if (open) {
      if (known.current > 0) progress.value = withSpring(1, UNFOLD);
      return;
    }
    progress.value = withTiming(0, FOLD, (hasFinished) => {
      if (hasFinished) scheduleOnRN(reportClosed);
    });
  }, [isMounted, open, progress, reportClosed]);

  const measure = useStableCallback(({ nativeEvent }: LayoutChangeEvent) => {
    const measured = nativeEvent.layout.height;
    if (goingRows.current.size > 0 || Math.abs(measured - known.current) < 1) return;
    const isFirst = known.current === 0;
    known.current = measured;
    height.value = isFirst ? measured : withTiming(measured, RESIZE);
    if (!isWaitingForHeight.current) return;
    isWaitingForHeight.current = false;
    progress.value = withSpring(1, UNFOLD);
  });

  return {
    isMounted,
    progress,
    height,
    measure,
    /** The frame shrinks together with the row. `count` is absent where the list holds more than files. */
    beginRemoval: useStableCallback((id: string, count: number | undefined) => {
      const staying = count === undefined ? 0 : count - goingRows.current.size;
      goingRows.current.add(id);
      if (count === undefined || known.current === 0) return;
      known.current -= getShrinkage(staying);
      height.value = withTiming(known.current, RESIZE);
    }),
    endRemoval: useStableCallback((id: string) => {
      goingRows.current.delete(id);
    }),
  };
}
