import { useNavigation } from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import { useEffect, useEffectEvent, useState } from 'react';
import { runWhenScreenStands } from '@/platform/screenTransition';
import type { RouteParams } from './paths';

/** For what is heavy: nothing may hold up a screen that is coming in. */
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

/** False while the screen is still coming in. What should be drawn together with its screen is settled from the start. */
export function useIsSettled(isFromStart = false): boolean {
  const [isSettled, setSettled] = useState(isFromStart);
  useWhenSettled(() => setSettled(true));
  return isSettled;
}
