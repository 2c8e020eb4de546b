import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { onBackButton } from '@/platform/backButton';
import { REQUEST_TIMEOUT_MS } from '@/platform/exchange';
import { useStableCallback } from '@/ui/hooks';

/** If `goBack` is given, "Back" calls it instead of leaving the screen, and the swipe back is off. */
export function useOwnBack(goBack: (() => void) | undefined): void {
  const navigation = useNavigation();
  const isOwn = goBack !== undefined;
  const press = useStableCallback(() => {
    goBack?.();
    return isOwn;
  });
  useFocusEffect(useCallback(() => onBackButton(press), [press]));
  useEffect(() => navigation.setOptions({ gestureEnabled: !isOwn }), [navigation, isOwn]);
}

const stay = () => {};

/**
 * Disables "Back" while the service makes something that is shown only once, such as a password. After the time limit
 * of a request "Back" works again; a later answer is still shown if the user has stayed.
 */
export function useNoWayBack(isMaking: boolean): (() => void) | undefined {
  const [isOverdue, setOverdue] = useState(false);
  useEffect(() => {
    if (!isMaking) return;
    const timer = setTimeout(() => setOverdue(true), REQUEST_TIMEOUT_MS);
    return () => {
      clearTimeout(timer);
      setOverdue(false);
    };
  }, [isMaking]);
  return isMaking && !isOverdue ? stay : undefined;
}
