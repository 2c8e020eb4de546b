/*
 * Starts as false and turns true once `runWhenScreenStands` calls back, for which it gets the
 * navigator's `transitionEnd` event to listen to. Nothing sets it back to false.
 */
import { useNavigation } from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import { useEffect, useState } from 'react';
import type { RouteParams } from '@/navigation/paths';
import { runWhenScreenStands } from '@/platform/screenTransition';

/** False while the screen is still coming in: nothing heavy may hold that up. */
export function useIsSettled(): boolean {
  const navigation = useNavigation<NativeStackNavigationProp<RouteParams, 'Reader'>>();
  const [isSettled, setSettled] = useState(false);
  // The helper's return value serves as the effect's cleanup, so the arrow function must keep
  // returning it.
  useEffect(
    () =>
      runWhenScreenStands(
        (listener) => navigation.addListener('transitionEnd', listener),
        () => setSettled(true),
      ),
    [navigation],
  );
  return isSettled;
}
