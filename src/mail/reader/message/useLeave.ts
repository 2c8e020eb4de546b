import { useNavigation } from '@react-navigation/native';
import { useRef } from 'react';
import { useStableCallback } from '@/ui/hooks';

/** Goes back once, however many reasons there are: a second step would take the screen behind away too. */
export function useLeave(): () => void {
  const navigation = useNavigation();
  const hasLeft = useRef(false);
  return useStableCallback(() => {
    if (hasLeft.current || !navigation.canGoBack()) return;
    hasLeft.current = true;
    navigation.goBack();
  });
}
