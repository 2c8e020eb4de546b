import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useEffect } from 'react';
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

/** The way back while something is being made that will be shown once: there is none. */
export const STAY = () => {};
