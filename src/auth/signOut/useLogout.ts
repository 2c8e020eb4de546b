import { useCallback, useState } from 'react';
import { useAppDispatch } from '@/store/hooks';
import { type AlertOptions, VorlixAlert } from '@/ui/alerts';
import { dismissToast, showProcessingToast, type ToastId } from '@/ui/toasts';
import { logoutInactiveAccount } from './deviceLogout';
import { logoutActiveAccount } from './logout';
import type { ConfirmLoss } from './unfinishedWork';

type LogoutOptions = Pick<AlertOptions, 'isAboveLock'>;

/** Asks before unsaved letters are lost. */
const confirmLetterLoss =
  ({ isAboveLock }: LogoutOptions = {}): ConfirmLoss =>
  (letters) =>
    new Promise((resolve) => {
      const text =
        letters === 1
          ? "A message of yours isn't saved yet. It will be lost when you log out."
          : `${letters} messages of yours aren't saved yet. They will be lost when you log out.`;
      const buttons = [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Log Out', style: 'destructive', onPress: () => resolve(true) },
      ] as const;
      VorlixAlert.alert('Unsaved messages', text, buttons, { isAboveLock, onDismiss: () => resolve(false) });
    });

/** After this time a toast shows that the logout is in progress. */
const SILENCE_MS = 500;

async function showLeaving(leaving: Promise<void>): Promise<void> {
  let toast: ToastId | undefined;
  const timer = setTimeout(() => {
    toast = showProcessingToast('Logging out…', 'spinner');
  }, SILENCE_MS);
  await leaving;
  clearTimeout(timer);
  dismissToast(toast);
}

/** Logs out accounts for the user. None of these functions fails. */
export function useLogout() {
  const dispatch = useAppDispatch();
  /** For pages that show the progress themselves because they cover the toasts. */
  const [isLeaving, setLeaving] = useState(false);
  const handleLogout = useCallback(
    async (options?: LogoutOptions) => {
      setLeaving(true);
      await showLeaving(dispatch(logoutActiveAccount(confirmLetterLoss(options))));
      setLeaving(false);
    },
    [dispatch],
  );
  const confirmLogout = useCallback(
    (options?: LogoutOptions) => {
      const buttons = [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Log Out', style: 'destructive', onPress: () => void handleLogout(options) },
      ] as const;
      VorlixAlert.alert('Log Out', 'Are you sure you want to log out?', buttons, options);
    },
    [handleLogout],
  );
  /** Logs out an account that isn't on screen. */
  const logOutOther = useCallback(
    (userId: string) => showLeaving(dispatch(logoutInactiveAccount(userId, confirmLetterLoss()))),
    [dispatch],
  );
  return { isLeaving, handleLogout, confirmLogout, logOutOther };
}
