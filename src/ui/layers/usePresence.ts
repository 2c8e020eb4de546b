import { useEffect } from 'react';
import { Easing, type SharedValue, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useStableCallback } from '@/ui/hooks/useStableCallback';

const easing = Easing.out(Easing.quad);
const COME = { duration: 160, easing };
const GO = { duration: 120, easing };

/** How far a dialog, menu or toast has appeared, from 0 to 1. Each going that reaches its end is reported once. */
export function usePresence(isVisible: boolean, onGone: () => void): SharedValue<number> {
  const presence = useSharedValue(0);
  const reportGone = useStableCallback(onGone);
  useEffect(() => {
    presence.value = isVisible
      ? withTiming(1, COME)
      : withTiming(0, GO, (hasFinished) => {
          if (hasFinished) scheduleOnRN(reportGone);
        });
  }, [isVisible, presence, reportGone]);
  return presence;
}
