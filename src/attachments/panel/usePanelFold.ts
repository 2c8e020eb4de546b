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

/** Animates the panel as it opens from the pill and closes again, and adjusts its height to its content. */
export function usePanelFold(open: boolean, onClosed: (() => void) | undefined) {
  const progress = useSharedValue(0);
  const height = useSharedValue(0);
  /** The height of the content, without the rows that are being removed. */
  const known = useRef(0);
  const isWaitingForHeight = useRef(false);
  const goingRows = useRef(new Set<string>());
  const reportClosed = useStableCallback(() => onClosed?.());

  // The panel is mounted only when it opens or the application is idle, so that it doesn't slow the screen's transition
  // down.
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
    /** Shrinks the panel together with the row. `count` is absent if the list has other rows than files. */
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
