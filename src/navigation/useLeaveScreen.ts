import { StackActions, useNavigation, useRoute } from '@react-navigation/native';
import { useCallback, useRef } from 'react';

/**
 * Returns a function that closes this screen once, even if it is called several times. `goBack` would close the topmost
 * screen, which may be another one that has opened during a wait.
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
