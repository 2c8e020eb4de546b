import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { onAppStateChange } from '@/platform/appState';
import { useStableCallback } from '@/ui/hooks';

/** Payments are made elsewhere: whoever comes back from there wants to see them. Only the screen in front looks. */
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
