import { combineReducers, configureStore, type Middleware, type Reducer } from '@reduxjs/toolkit';
import { connectAccountGuard } from '@/accounts/accountGuard';
import { userReducer } from '@/accounts/authSlice';
import { connectWayOut } from '@/accounts/wayOut';
import { aliasApi } from '@/addresses/aliases/aliasApi';
import { aliasReducer } from '@/addresses/aliases/aliasSlice';
import { blacklistApi } from '@/addresses/blocked/blacklistApi';
import { blacklistReducer } from '@/addresses/blocked/blacklistSlice';
import { signatureApi } from '@/addresses/signatures/signatureApi';
import { signatureReducer } from '@/addresses/signatures/signatureSlice';
import { keepChangesRunning } from '@/api/layers/keepChangesRunning';
import { authApi } from '@/auth/authApi';
import { securityReducer } from '@/auth/lock/securitySlice';
import { settingApi } from '@/auth/sessions/settingApi';
import { settingsReducer } from '@/auth/sessions/settingsSlice';
import { userApi } from '@/auth/userApi';
import { aiApi } from '@/mail/ai/aiApi';
import { securityHelperApi } from '@/mail/ai/securityHelperApi';
import { voiceApi } from '@/mail/ai/voice/voiceApi';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { mailboxReducer } from '@/mail/folders/mailboxSlice';
import { messageApi } from '@/mail/lists/messageApi';
import { messageReducer } from '@/mail/lists/messageSlice';
import { composerApi } from '@/mail/outbox/requests/composerApi';
import { composerReducer } from '@/mail/people/composerSlice';
import { isLocalService } from '@/platform/buildSettings';
import { accountLeft } from '@/store/accountLeft';
import { REQUEST_LAYERS, type RequestLayerName } from '@/store/requestLayers';
import type { AppDispatch, StoreState } from '@/store/state';
import { uiReducer } from '@/ui/uiSlice';
import { enterpriseApi } from '@/workspace/enterpriseApi';
import { connectRooms } from './connectRooms';
import { firebaseRemoteConfigReducer } from './remoteConfig/remoteConfigSlice';
import { connectStoreSignals } from './storeSignals';

/** In the order in which they stand in the store and see each action. */
const requestLayers = Object.values({
  aiApi,
  authApi,
  blacklistApi,
  userApi,
  messageApi,
  mailboxApi,
  aliasApi,
  settingApi,
  composerApi,
  voiceApi,
  securityHelperApi,
  signatureApi,
  enterpriseApi,
} satisfies { [Name in RequestLayerName]: { reducerPath: Name } });

/** What isn't the account's on screen alone. A layer of requests ends what it has under way when it is reset. */
const STAYING: ReadonlySet<string> = new Set([
  'user',
  'security',
  'ui',
  'firebaseRemoteConfig',
  ...REQUEST_LAYERS,
]);

/** The one place to watch every action while looking for a fault. It changes and records nothing. */
export const apiLoggingMiddleware: Middleware = () => (next) => (action) => next(action);

function assembleReducer() {
  const reduce = combineReducers({
    // Before the accounts: when the last one leaves, a crash must not keep the lock of nobody.
    security: securityReducer,
    user: userReducer,
    message: messageReducer,
    mailbox: mailboxReducer,
    alias: aliasReducer,
    blacklist: blacklistReducer,
    settings: settingsReducer,
    composer: composerReducer,
    ui: uiReducer,
    firebaseRemoteConfig: firebaseRemoteConfigReducer,
    signature: signatureReducer,
    ...(Object.fromEntries(requestLayers.map((layer) => [layer.reducerPath, layer.reducer])) as Record<
      string,
      Reducer
    >),
  });
  const reduceAnew: typeof reduce = (state, action) => {
    if (!state || !accountLeft.match(action)) return reduce(state, action);
    const staying = Object.entries(state).filter(([slice]) => STAYING.has(slice));
    return reduce(Object.fromEntries(staying) as typeof state, action);
  };
  return reduceAnew;
}

/** For tests, which want a fresh one; the application takes the one of `getStore`. */
export function createStore() {
  const store = configureStore({
    reducer: assembleReducer(),
    // They record every action, and some carry passwords.
    devTools: isLocalService,
    middleware: (getDefault) =>
      getDefault({ immutableCheck: false, serializableCheck: { warnAfter: 128 } }).concat(
        apiLoggingMiddleware,
        keepChangesRunning(requestLayers),
        ...requestLayers.map((layer) => layer.middleware as Middleware),
      ),
  });
  const getState = store.getState as () => StoreState;
  const dispatch = store.dispatch as AppDispatch;
  connectAccountGuard(getState);
  connectWayOut({ getState, subscribe: store.subscribe });
  connectRooms();
  connectStoreSignals(dispatch);
  return { getState, dispatch, subscribe: store.subscribe, store };
}

let created: ReturnType<typeof createStore> | undefined;

/**
 * The one store of the process, made at its first use: the secure values must have been loaded by then,
 * since the accounts and the app lock read what is stored while their slices are created.
 */
export function getStore() {
  created ??= createStore();
  return created;
}
