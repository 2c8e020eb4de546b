import { io, type Socket } from 'socket.io-client';
import { getAuthEpoch, guardAccount } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { refetchAddresses } from '@/addresses/aliases/refetchAddresses';
import { analytics } from '@/analytics';
import { readProfile } from '@/auth/readProfile';
import { WS_BASE_URL } from '@/deployment/environment';
import { onChangeDone, onListsInDoubt } from '@/mail/lists/doubtfulLists';
import { getElapsed } from '@/platform/clock';
import { onConnectivityChange } from '@/platform/connectivity';
import type { AppDispatch, StoreAccess, StoreState } from '@/store/state';
import {
  ENTERPRISE_SOCKET_EVENT,
  refetchEnterpriseQueriesAfterReconnect,
  refetchEnterpriseQueriesForEvent,
} from '@/workspace/workspaceEvents';
import { type MailboxesConnection, setCurrentConnection } from './currentSocket';
import { createEventPace } from './eventPace';
import { createMailHandlers } from './mailHandlers';
import { createMailRefresh, type MailRefresh, markOtherFoldersStale, START_MS } from './mailRefresh';
import { getSocketAuth } from './socketToken';

const RETRY_DELAY_MS = 1000;
const MAX_RETRY_DELAY_MS = 30_000;
/** A connection that lasts this long resets the count of failures. */
const STABLE_AFTER_MS = 10_000;
/** Some networks block the socket. Then the mail is read this often instead. */
const NO_SOCKET_REFRESH_MS = 60_000;
/** One of this many failed attempts is written to the log. */
const REPORTED_ERROR_INTERVAL = 50;

/** Failed attempts of all accounts since the application started. */
let connectErrorCount = 0;
/** The account whose events arrived last. Between two of its connections events may have been missed. */
let connectedUserId: string | null = null;

interface SocketOptions {
  /** Shows the user a short text. */
  notify: (text: string) => void;
  /** Called about every half minute while the service answers. */
  onPing?: () => void;
}

/**
 * Opens the event socket of the active account, in place of any other. Dispatched, it gives the function that
 * closes the socket again.
 */
export const createMailboxesSocket =
  (options: SocketOptions) =>
  (dispatch: AppDispatch, getState: () => StoreState): (() => void) =>
    setCurrentConnection(() => openConnection({ dispatch, getState }, options)).close;

function openConnection(store: StoreAccess, options: SocketOptions): MailboxesConnection {
  const refresh = createMailRefresh(store);
  const pace = createEventPace();
  /** The next account can be on screen before its own connection replaces this one. */
  const guard = guardAccount(store.getState);
  let isClosed = false;
  let socket: Socket | null = null;
  let failuresInRow = 0;
  let retryTimer: ReturnType<typeof setTimeout> | undefined;
  let stabilityTimer: ReturnType<typeof setTimeout> | undefined;
  const openedAt = Date.now();
  let refreshedAt = openedAt;

  const connect = async () => {
    retryTimer = undefined;
    // The socket may have reconnected by itself meanwhile.
    if (socket?.connected) return;
    const auth = await getSocketAuth(store);
    if (isClosed || !guard.isCurrent()) return;
    if (!auth) {
      if (userSelectors.isAuthenticated(store.getState())) retryLater();
      return;
    }
    if (socket) {
      socket.auth = auth;
      socket.connect();
      return;
    }
    socket = io(WS_BASE_URL, {
      auth,
      transports: ['websocket'],
      forceNew: true,
      reconnectionDelay: 1000,
      reconnectionDelayMax: 5000,
      reconnectionAttempts: 5,
    });
    followConnection(socket);
    if (options.onPing) socket.io.on('ping', options.onPing);
    for (const [event, handle] of Object.entries(createHandlers(store, refresh, options))) {
      socket.on(event, (payload) => pace.receive(() => guard.isCurrent() && handle(payload as never)));
    }
  };

  /** Takes over when the socket stops trying, each time with a fresh token. */
  const retryLater = () => {
    if (isClosed || retryTimer !== undefined) return;
    const delay = Math.min(RETRY_DELAY_MS * 2 ** failuresInRow, MAX_RETRY_DELAY_MS);
    failuresInRow += 1;
    retryTimer = setTimeout(connect, delay);
  };

  const refreshWithoutSocket = () => {
    if (getElapsed(refreshedAt, Date.now()) < NO_SOCKET_REFRESH_MS) return;
    refreshedAt = Date.now();
    markOtherFoldersStale(store);
    refresh.refreshCurrentList();
    refresh.scheduleMailboxRefresh();
  };

  /** The return of the network ends the pause between two attempts. */
  const stopWatchingNetwork = onConnectivityChange((isOnline) => {
    if (!isOnline || retryTimer === undefined) return;
    clearTimeout(retryTimer);
    void connect();
  });

  const refreshForAccount = () => guard.isCurrent() && refresh.refreshEverything();
  const stopDoubting = onListsInDoubt(refreshForAccount);
  const stopFollowingChanges = onChangeDone(() => !socket?.connected && refreshForAccount());

  const followConnection = (opened: Socket) => {
    opened.on('connect', () => {
      clearTimeout(stabilityTimer);
      stabilityTimer = setTimeout(() => {
        failuresInRow = 0;
      }, STABLE_AFTER_MS);
      const userId = getAuthEpoch(store.getState);
      const isReturn = userId === connectedUserId;
      if (isReturn) refresh.refreshEverything();
      else refresh.refreshAfterStart();
      if (isReturn || getElapsed(openedAt, Date.now()) > START_MS) readProfileAndAddresses(store.dispatch);
      connectedUserId = userId;
      refetchEnterpriseQueriesAfterReconnect(store.dispatch, store.getState);
    });
    opened.on('disconnect', async () => {
      clearTimeout(stabilityTimer);
      if (isClosed) return;
      if (!opened.active) {
        // The socket doesn't reconnect by itself after the service has closed it.
        retryLater();
        return;
      }
      const auth = await getSocketAuth(store);
      if (auth && !isClosed && guard.isCurrent()) opened.auth = auth;
    });
    opened.on('connect_error', (error) => {
      console.warn('[WebSocket] Connection error:', error.message);
      connectErrorCount += 1;
      if (connectErrorCount % REPORTED_ERROR_INTERVAL === 1) {
        analytics.logSocketConnectError({ errorCount: connectErrorCount });
      }
      refreshWithoutSocket();
      retryLater();
    });
  };

  void connect();

  return {
    getSocket: () => socket,
    close: () => {
      isClosed = true;
      stopWatchingNetwork();
      stopDoubting();
      stopFollowingChanges();
      clearTimeout(retryTimer);
      clearTimeout(stabilityTimer);
      pace.cancel();
      refresh.cancel();
      socket?.removeAllListeners();
      socket?.io.off('ping');
      socket?.disconnect();
      socket = null;
    },
  };
}

/** An administrator may have changed the member's address, too. */
function readProfileAndAddresses(dispatch: AppDispatch): void {
  void dispatch(readProfile());
  void dispatch(refetchAddresses());
}

function createHandlers(
  store: StoreAccess,
  refresh: MailRefresh,
  { notify }: SocketOptions,
): Record<string, (payload: never) => unknown> {
  const { dispatch, getState } = store;
  const workspaceHandlers = Object.values(ENTERPRISE_SOCKET_EVENT).map((event) => [
    event,
    () => refetchEnterpriseQueriesForEvent(event, dispatch, getState),
  ]);
  return {
    ...createMailHandlers(store, refresh),
    ...Object.fromEntries(workspaceHandlers),
    'profile.changed': () => {
      notify('Your profile changed');
      readProfileAndAddresses(dispatch);
    },
  };
}
