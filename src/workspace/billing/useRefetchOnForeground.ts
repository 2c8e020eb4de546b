import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { onAppStateChange } from '@/platform/appState';
import { useStableCallback } from '@/ui/hooks';

/**
 * Reads again when the application returns to the foreground, since payments are made outside of it. Only the focused
 * screen does so.
 */
export function useRefetchOnForeground(action: () => void): void {
  const run = useStableCallback(action);
  useFocusEffect(
    useCallback(() => {
      let wasAway = false;
      return onAppStateChange((state) => {
        if (state === 'background') wasAway = true;
        if (state !== 'active' || !wasAway) return;
        wasAway = false;
        run();
      });
    }, [run]),
  );
}
