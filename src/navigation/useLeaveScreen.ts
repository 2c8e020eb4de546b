import { StackActions, useNavigation, useRoute } from '@react-navigation/native';
import { useCallback, useRef } from 'react';

/**
 * Takes this very screen away, and once however many reasons there are. Going back takes whichever is on top: another one
 * may have opened over a screen that waited for an answer.
 */
export function useLeaveScreen(): () => void {
  const navigation = useNavigation();
  const { key } = useRoute();
  const hasLeft = useRef(false);
  return useCallback(() => {
    if (hasLeft.current || !navigation.canGoBack()) return;
    hasLeft.current = true;
    navigation.dispatch({ ...StackActions.pop(), source: key, target: navigation.getState()?.key });
  }, [navigation, key]);
}
