import { useEffect } from 'react';
import { beforeAccountChange } from '@/accounts/accountChange';
import { finishBeforeLogout } from '@/auth/signOut/unfinishedWork';
import { onAppStateChange } from '@/platform/appState';
import { commitOpenUndo } from '@/ui/toasts';

/**
 * Carries out changes that can still be undone before another account becomes active, so that they are sent for the
 * right one. Also when the application goes to the background, where timers stop and the changes might never be sent.
 */
export function useUndoCommits(): void {
  useEffect(() => beforeAccountChange(() => void commitOpenUndo()), []);
  // Before a logout, because the service accepts no changes from the account afterwards.
  useEffect(() => finishBeforeLogout(commitOpenUndo), []);
  useEffect(
    () =>
      onAppStateChange((state) => {
        if (state === 'background') void commitOpenUndo();
      }),
    [],
  );
}
