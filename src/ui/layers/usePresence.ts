/*
 * Drives one shared value towards 1 or 0 as the visibility changes, and reports a run that reaches
 * its end. It starts at 0, so a component mounted visible still animates in.
 */
import { useEffect } from 'react';
import { Easing, type SharedValue, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useStableCallback } from '../hooks/useStableCallback';

const easing = Easing.out(Easing.quad);
interface Motion {
  comeMs?: number;
  goMs?: number;
  onCome?: () => void;
}

const nothing = () => {};

/**
 * How far a dialog, menu or toast has appeared, from 0 to 1. Calls `onGone` each time it has completely disappeared.
 */
export function usePresence(
  isVisible: boolean,
  onGone: () => void,
  { comeMs = 160, goMs = 120, onCome = nothing }: Motion = {},
): SharedValue<number> {
  const presence = useSharedValue(0);
  const reportGone = useStableCallback(onGone);
  const reportCome = useStableCallback(onCome);
  useEffect(() => {
    presence.value = isVisible
      ? withTiming(1, { duration: comeMs, easing }, (hasFinished) => {
          // An animation replaced by a newer one ends with `hasFinished` false, so closing halfway
          // and reopening reports no arrival twice over. The callback runs on the UI thread, hence
          // the scheduling.
          if (hasFinished) scheduleOnRN(reportCome);
        })
      : withTiming(0, { duration: goMs, easing }, (hasFinished) => {
          if (hasFinished) scheduleOnRN(reportGone);
        });
  }, [isVisible, presence, reportCome, reportGone, comeMs, goMs]);
  return presence;
}
