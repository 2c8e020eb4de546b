/*
 * Ties a socket lifecycle to the signed-in session. The effect starts it, passes it pings and
 * changes of the application's state, and ends it when the account or the session changes.
 */
import { type ReactNode, useEffect } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { createMailboxesSocket } from '@/mail/live';
import { onAppStateChange } from '@/platform/appState';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { showSuccessToast } from '@/ui/toasts';
import { startSocketLifecycle } from './socketLifecycle';

/** Keeps the socket for the active account's events open while the application is in use. */
export function WebSocketProvider({ children }: { children: ReactNode }) {
  const dispatch = useAppDispatch();
  const isAuthenticated = useAppSelector(userSelectors.isAuthenticated);
  const activeUserId = useAppSelector(userSelectors.getActiveUserId);
  const sessionBegin = useAppSelector(userSelectors.getSessionBegin);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each session needs its own socket
  useEffect(() => {
    if (!isAuthenticated) return;
    // The first socket is opened before `lifecycle` is assigned. The arrow function reads it only
    // when a ping arrives; reading `lifecycle.handlePing` directly here would throw.
    const lifecycle = startSocketLifecycle(() =>
      dispatch(createMailboxesSocket({ notify: showSuccessToast, onPing: () => lifecycle.handlePing() })),
    );
    const stopListening = onAppStateChange(lifecycle.handleAppState);
    return () => {
      // Listening stops first, because an `active` state after `end` would open a socket again.
      stopListening();
      lifecycle.end();
    };
  }, [activeUserId, sessionBegin, isAuthenticated, dispatch]);
  return children;
}
