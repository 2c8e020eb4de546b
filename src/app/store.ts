import { combineReducers, configureStore, type Middleware, type Reducer } from '@reduxjs/toolkit';
import { connectAccountGuard } from '@/accounts/accountGuard';
import { userReducer } from '@/accounts/authSlice';
import { connectLeaving } from '@/accounts/leavingApp';
import { aliasApi } from '@/addresses/aliases/aliasApi';
import { aliasReducer } from '@/addresses/aliases/aliasSlice';
import { blacklistApi } from '@/addresses/blocked/blacklistApi';
import { blacklistReducer } from '@/addresses/blocked/blacklistSlice';
import { signatureApi } from '@/addresses/signatures/signatureApi';
import { signatureReducer } from '@/addresses/signatures/signatureSlice';
import { keepChangesRunning } from '@/api/layers/keepChangesRunning';
import { authApi } from '@/auth/authApi';
import { followWindows } from '@/auth/followWindows';
import { securityReducer } from '@/auth/lock/securitySlice';
import { settingApi } from '@/auth/settingApi';
import { settingsReducer } from '@/auth/settingsSlice';
import { userApi } from '@/auth/userApi';
import { aiApi } from '@/mail/ai/aiApi';
import { securityHelperApi } from '@/mail/ai/securityHelperApi';
import { voiceApi } from '@/mail/ai/voice/voiceApi';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { mailboxReducer } from '@/mail/folders/mailboxSlice';
import { messageApi } from '@/mail/lists/messageApi';
import { messageReducer } from '@/mail/lists/messageSlice';
import { composerApi } from '@/mail/outbox/requests/composerApi';
import { composerReducer } from '@/mail/people/suggestionsSlice';
import { isLocalService } from '@/platform/buildSettings';
import { accountLeft } from '@/store/accountLeft';
import { REQUEST_LAYERS, type RequestLayerName } from '@/store/requestLayers';
import type { AppDispatch, StoreState } from '@/store/state';
import { uiReducer } from '@/ui/uiSlice';
import { enterpriseApi } from '@/workspace/enterpriseApi';
import { connectRooms } from './connectRooms';
import { firebaseRemoteConfigReducer } from './remoteConfig/remoteConfigSlice';
import { connectStoreSignals } from './storeSignals';

/** The order of these layers in the store and of their middleware. */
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

/**
 * Parts of the store that stay when the active account changes. Request layers are cleared by their own
 * `resetApiState`, which also ends running requests.
 */
const STAYING: ReadonlySet<string> = new Set([
  'user',
  'security',
  'ui',
  'firebaseRemoteConfig',
  ...REQUEST_LAYERS,
]);

/** A place to log all actions while looking for an error. It does nothing by itself. */
export const apiLoggingMiddleware: Middleware = () => (next) => (action) => next(action);

function assembleReducer() {
  const reduce = combineReducers({
    // Before the accounts: when the last one is removed and the application crashes in between, no lock without an
    // account may remain.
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

/** Creates a new store, for tests. The application uses `getStore`. */
export function createStore() {
  const store = configureStore({
    reducer: assembleReducer(),
    // Only for the local service, because the tools record all actions, and some contain passwords.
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
  connectLeaving({ getState, subscribe: store.subscribe });
  connectRooms();
  connectStoreSignals(dispatch);
  followWindows({ getState, dispatch });
  return { getState, dispatch, subscribe: store.subscribe, store };
}

let created: ReturnType<typeof createStore> | undefined;

/**
 * The application's store, created at the first call. The secure values must have been loaded by then, because the
 * slices of the accounts and the lock read them when they are created.
 */
export function getStore() {
  created ??= createStore();
  return created;
}
