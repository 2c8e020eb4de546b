import { useNavigation } from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import { useEffect, useState } from 'react';
import { runWhenScreenStands } from '@/platform/screenTransition';
import type { RouteParams } from './paths';

/**
 * False while the screen is still coming in: nothing heavy may hold that up. What should be drawn together with its
 * screen is settled from the start.
 */
export function useIsSettled(isFromStart = false): boolean {
  const navigation = useNavigation<NativeStackNavigationProp<RouteParams>>();
  const [isSettled, setSettled] = useState(isFromStart);
  useEffect(() => {
    if (isSettled) return;
    return runWhenScreenStands(
      (listener) => navigation.addListener('transitionEnd', listener),
      () => setSettled(true),
    );
  }, [isSettled, navigation]);
  return isSettled;
}
