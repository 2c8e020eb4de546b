import { io } from 'socket.io-client';
import { getAuthEpoch, guardAccount } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { refetchAddresses } from '@/addresses/aliases/refetchAddresses';
import { analytics } from '@/analytics';
import { readProfile } from '@/auth/readProfile';
import { WS_BASE_URL } from '@/deployment/environment';
import { onChangeDone, onListsInDoubt } from '@/mail/lists/doubtfulLists';
import { getAppState, onAppStateChange } from '@/platform/appState';
import { deviceClock, getElapsed, retryClock } from '@/platform/clock';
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
/** How long the service may take to answer a test of the connection. */
const ANSWER_LIMIT_MS = 5000;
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
  let failuresInRow = 0;
  let stopRetry: (() => void) | null = null;
  let stopTest = () => {};
  let stabilityTimer: ReturnType<typeof setTimeout> | undefined;
  const openedAt = Date.now();
  let refreshedAt = openedAt;
  let newestAttempt = 0;

  /** Every attempt gets a token of its own, because tokens are short-lived. */
  const authenticate = async (send: (auth: object) => void) => {
    newestAttempt += 1;
    const attempt = newestAttempt;
    const auth = await getSocketAuth(store);
    if (isClosed || attempt !== newestAttempt || !guard.isCurrent()) return;
    if (auth) return send(auth);
    socket.disconnect();
    if (userSelectors.isAuthenticated(store.getState())) retryLater();
  };

  const socket = io(WS_BASE_URL, {
    auth: (send) => void authenticate(send),
    transports: ['websocket'],
    forceNew: true,
    reconnectionDelay: 1000,
    reconnectionDelayMax: 5000,
    reconnectionAttempts: 5,
    // After an outage all devices connect again: the first attempts are spread over two seconds.
    randomizationFactor: 1,
  });

  const connect = () => {
    stopRetry?.();
    stopRetry = null;
    socket.connect();
  };

  /** Takes over when the socket stops trying. */
  const retryLater = () => {
    if (isClosed || stopRetry) return;
    const delay = Math.min(RETRY_DELAY_MS * 2 ** failuresInRow, MAX_RETRY_DELAY_MS);
    failuresInRow += 1;
    stopRetry = retryClock.after(delay, connect);
  };

  const connectAnew = () => {
    socket.disconnect();
    connect();
  };

  /**
   * After a change of network the connection may be dead without a sign. Only the service may send pings, so this asks
   * for a namespace that doesn't exist: a living service refuses it at once.
   */
  const testConnection = () => {
    stopTest();
    if (!socket.connected) return connectAnew();
    const { engine } = socket.io;
    stopTest = deviceClock.after(ANSWER_LIMIT_MS, () => engine === socket.io.engine && connectAnew());
    engine.once('packet', stopTest);
    engine.write('0/test,');
  };

  const refreshWithoutSocket = () => {
    if (getElapsed(refreshedAt, Date.now()) < NO_SOCKET_REFRESH_MS) return;
    refreshedAt = Date.now();
    markOtherFoldersStale(store);
    refresh.refreshCurrentList();
    refresh.scheduleMailboxRefresh();
  };

  const refreshForAccount = () => guard.isCurrent() && refresh.refreshEverything();
  const endings = [
    onConnectivityChange((isOnline) => isOnline && getAppState() !== 'background' && testConnection()),
    onAppStateChange((state) => state === 'active' && testConnection()),
    onListsInDoubt(refreshForAccount),
    onChangeDone(() => !socket.connected && refreshForAccount()),
  ];

  socket.on('connect', () => {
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
  socket.on('disconnect', () => {
    clearTimeout(stabilityTimer);
    // The socket doesn't reconnect by itself after the service has closed it.
    if (!socket.active) retryLater();
  });
  socket.on('connect_error', (error) => {
    console.warn('[WebSocket] Connection error:', error.message);
    connectErrorCount += 1;
    if (connectErrorCount % REPORTED_ERROR_INTERVAL === 1) {
      analytics.logSocketConnectError({ errorCount: connectErrorCount });
    }
    refreshWithoutSocket();
    retryLater();
  });
  if (options.onPing) socket.io.on('ping', options.onPing);
  for (const [event, handle] of Object.entries(createHandlers(store, refresh, options))) {
    socket.on(event, (payload) => pace.receive(() => guard.isCurrent() && handle(payload as never)));
  }

  return {
    socket,
    close: () => {
      isClosed = true;
      for (const end of endings) end();
      stopRetry?.();
      stopTest();
      clearTimeout(stabilityTimer);
      pace.cancel();
      refresh.cancel();
      socket.removeAllListeners();
      socket.io.off('ping');
      socket.disconnect();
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
