import { useCallback } from 'react';
import { useAppDispatch } from '@/store/hooks';
import { type AlertOptions, VorlixAlert } from '@/ui/alerts';
import { logoutActiveAccount } from './logout';

/** The user's logout of the account on screen. Neither call ever fails. */
export function useLogout() {
  const dispatch = useAppDispatch();
  const handleLogout = useCallback(() => dispatch(logoutActiveAccount()), [dispatch]);
  const confirmLogout = useCallback(
    (options?: Pick<AlertOptions, 'isAboveLock'>) => {
      const buttons = [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Log Out', style: 'destructive', onPress: () => void handleLogout() },
      ] as const;
      VorlixAlert.alert('Log Out', 'Are you sure you want to log out?', buttons, options);
    },
    [handleLogout],
  );
  return { handleLogout, confirmLogout };
}
