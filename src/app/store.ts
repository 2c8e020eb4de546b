import { configureStore, type Middleware, type Reducer } from '@reduxjs/toolkit';
import { connectAccountGuard } from '@/accounts/accountGuard';
import { userReducer } from '@/accounts/authSlice';
import { aiApi } from '@/api/layers/aiApi';
import { aliasApi } from '@/api/layers/aliasApi';
import { authApi } from '@/api/layers/authApi';
import { blacklistApi } from '@/api/layers/blacklistApi';
import { composerApi } from '@/api/layers/composerApi';
import { enterpriseApi } from '@/api/layers/enterpriseApi';
import { keepChangesRunning } from '@/api/layers/keepChangesRunning';
import { mailboxApi } from '@/api/layers/mailboxApi';
import { messageApi } from '@/api/layers/messageApi';
import { securityHelperApi } from '@/api/layers/securityHelperApi';
import { settingApi } from '@/api/layers/settingApi';
import { signatureApi } from '@/api/layers/signatureApi';
import { userApi } from '@/api/layers/userApi';
import { voiceApi } from '@/api/layers/voiceApi';
import { securityReducer } from '@/auth/lock/securitySlice';
import { aliasReducer } from '@/mail/store/aliasSlice';
import { blacklistReducer } from '@/mail/store/blacklistSlice';
import { composerReducer } from '@/mail/store/composerSlice';
import { mailboxReducer } from '@/mail/store/mailboxSlice';
import { messageReducer } from '@/mail/store/messageSlice';
import { settingsReducer } from '@/mail/store/settingsSlice';
import { signatureReducer } from '@/mail/store/signatureSlice';
import { uiReducer } from '@/mail/store/uiSlice';
import { isLocalService } from '@/platform/buildSettings';
import { firebaseRemoteConfigReducer } from './remoteConfig/remoteConfigSlice';
import { connectStoreSignals } from './storeSignals';
import type { AppDispatch, StoreState } from './storeState';

/** In the order in which they stand in the store and see each action. */
const requestLayers = [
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
];

/** The one place to watch every action while looking for a fault. It changes and records nothing. */
export const apiLoggingMiddleware: Middleware = () => (next) => (action) => next(action);

function assembleReducers() {
  return {
    user: userReducer,
    message: messageReducer,
    mailbox: mailboxReducer,
    alias: aliasReducer,
    blacklist: blacklistReducer,
    settings: settingsReducer,
    composer: composerReducer,
    security: securityReducer,
    ui: uiReducer,
    firebaseRemoteConfig: firebaseRemoteConfigReducer,
    signature: signatureReducer,
    ...(Object.fromEntries(requestLayers.map((layer) => [layer.reducerPath, layer.reducer])) as Record<
      string,
      Reducer
    >),
  };
}

/** For tests, which want a fresh one; the application takes the one of `getStore`. */
export function createStore() {
  const store = configureStore({
    reducer: assembleReducers(),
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
