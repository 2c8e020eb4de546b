import { useNavigation } from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import { useEffect, useState } from 'react';
import { runWhenScreenStands } from '@/platform/screenTransition';
import type { RouteParams } from './paths';

/** False while the screen is still coming in: nothing heavy may hold that up. */
export function useIsSettled(): boolean {
  const navigation = useNavigation<NativeStackNavigationProp<RouteParams>>();
  const [isSettled, setSettled] = useState(false);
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
