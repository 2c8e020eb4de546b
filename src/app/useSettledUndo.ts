import { useEffect } from 'react';
import { beforeAccountChange } from '@/accounts/accountChange';
import { finishBeforeLogout } from '@/auth/signOut/unfinishedWork';
import { onAppStateChange } from '@/platform/appState';
import { commitOpenUndo } from '@/ui/toasts';

/**
 * What can still be undone is settled before another account takes the screen, in its own name, and when the application
 * leaves it: there timers stand still, and what waits for them might never be done.
 */
export function useSettledUndo(): void {
  useEffect(() => beforeAccountChange(() => void commitOpenUndo()), []);
  // A logout tells the service first, which then takes nothing more from the account.
  useEffect(() => finishBeforeLogout(commitOpenUndo), []);
  useEffect(
    () =>
      onAppStateChange((state) => {
        if (state === 'background') void commitOpenUndo();
      }),
    [],
  );
}
