import { useNavigation } from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import { useEffect, useEffectEvent, useState } from 'react';
import { runWhenScreenStands } from '@/platform/screenTransition';
import type { RouteParams } from './paths';

/** Runs a heavy task after the screen's opening animation, which it would slow down. */
export function useWhenSettled(task: () => void): void {
  const navigation = useNavigation<NativeStackNavigationProp<RouteParams>>();
  const run = useEffectEvent(task);
  useEffect(
    () =>
      runWhenScreenStands(
        (listener) => navigation.addListener('transitionEnd', listener),
        () => run(),
      ),
    [navigation],
  );
}

/**
 * False during the screen's opening animation. With `isFromStart` it is always true, for content that must appear
 * together with the screen.
 */
export function useIsSettled(isFromStart = false): boolean {
  const [isSettled, setSettled] = useState(isFromStart);
  useWhenSettled(() => setSettled(true));
  return isSettled;
}
