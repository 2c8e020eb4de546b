import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useState } from 'react';
import { REQUEST_TIMEOUT_MS } from '@/api/pipeline/apiBaseQuery';
import { onBackButton } from '@/platform/backButton';
import { useStableCallback } from '@/ui/hooks';

/** While it is given, `goBack` takes the place of leaving the screen, and no swipe leaves it either. */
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
 * While something is being made that is shown once, "Back" does nothing. A service that is silent for longer than one
 * request may take holds the page no more; the answer still counts where the user stays.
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
