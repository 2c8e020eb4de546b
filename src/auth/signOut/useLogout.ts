import { useCallback } from 'react';
import { useAppDispatch } from '@/store/hooks';
import { type AlertOptions, VorlixAlert } from '@/ui/alerts';
import { dismissToast, showProcessingToast, type ToastId } from '@/ui/toasts';
import { logoutActiveAccount } from './logout';
import type { ConfirmLoss } from './unfinishedWork';

type LogoutOptions = Pick<AlertOptions, 'isAboveLock'>;

/** A letter that could not be saved is lost with the user's word alone. */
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

/** From then on a slow network looks as if nothing had happened. */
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

/** The user's logout of the account on screen. Neither call ever fails. */
export function useLogout() {
  const dispatch = useAppDispatch();
  const handleLogout = useCallback(
    (options?: LogoutOptions) => showLeaving(dispatch(logoutActiveAccount(confirmLetterLoss(options)))),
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
  return { handleLogout, confirmLogout };
}
