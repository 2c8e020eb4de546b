import { useCallback, useState } from 'react';
import { useAppDispatch } from '@/store/hooks';
import { type AlertOptions, VorlixAlert } from '@/ui/alerts';
import { dismissToast, showProcessingToast, type ToastId } from '@/ui/toasts';
import { logoutInactiveAccount } from './deviceLogout';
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

/** The user's logout of an account. None of the calls ever fails. */
export function useLogout() {
  const dispatch = useAppDispatch();
  /** For pages that have a place of their own to say so: some lie above every toast. */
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
  /** Of an account that is not on screen. */
  const logOutOther = useCallback(
    (userId: string) => showLeaving(dispatch(logoutInactiveAccount(userId, confirmLetterLoss()))),
    [dispatch],
  );
  return { isLeaving, handleLogout, confirmLogout, logOutOther };
}
