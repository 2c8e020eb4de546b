import { configureStore } from '@reduxjs/toolkit';
import { userReducer } from '@/accounts/authSlice';
import { securityReducer } from '@/auth/lock/securitySlice';
import { aliasReducer } from '@/mail/store/aliasSlice';
import { blacklistReducer } from '@/mail/store/blacklistSlice';
import { composerReducer } from '@/mail/store/composerSlice';
import { mailboxReducer } from '@/mail/store/mailboxSlice';
import { messageReducer } from '@/mail/store/messageSlice';
import { settingsReducer } from '@/mail/store/settingsSlice';
import { signatureReducer } from '@/mail/store/signatureSlice';
import { uiReducer } from '@/mail/store/uiSlice';
import { aiApi } from '../layers/aiApi';
import { aliasApi } from '../layers/aliasApi';
import { authApi } from '../layers/authApi';
import { blacklistApi } from '../layers/blacklistApi';
import { composerApi } from '../layers/composerApi';
import { enterpriseApi } from '../layers/enterpriseApi';
import { keepChangesRunning } from '../layers/keepChangesRunning';
import { mailboxApi } from '../layers/mailboxApi';
import { messageApi } from '../layers/messageApi';
import { securityHelperApi } from '../layers/securityHelperApi';
import { settingApi } from '../layers/settingApi';
import { signatureApi } from '../layers/signatureApi';
import { userApi } from '../layers/userApi';
import { voiceApi } from '../layers/voiceApi';

const layers = [
  aiApi,
  aliasApi,
  authApi,
  blacklistApi,
  composerApi,
  enterpriseApi,
  mailboxApi,
  messageApi,
  securityHelperApi,
  settingApi,
  signatureApi,
  userApi,
  voiceApi,
];

/** The real states and request layers, for tests in plain Node. */
export function createTestStore() {
  return configureStore({
    reducer: {
      user: userReducer,
      security: securityReducer,
      message: messageReducer,
      mailbox: mailboxReducer,
      alias: aliasReducer,
      blacklist: blacklistReducer,
      composer: composerReducer,
      settings: settingsReducer,
      signature: signatureReducer,
      ui: uiReducer,
      [aiApi.reducerPath]: aiApi.reducer,
      [aliasApi.reducerPath]: aliasApi.reducer,
      [authApi.reducerPath]: authApi.reducer,
      [blacklistApi.reducerPath]: blacklistApi.reducer,
      [composerApi.reducerPath]: composerApi.reducer,
      [enterpriseApi.reducerPath]: enterpriseApi.reducer,
      [mailboxApi.reducerPath]: mailboxApi.reducer,
      [messageApi.reducerPath]: messageApi.reducer,
      [securityHelperApi.reducerPath]: securityHelperApi.reducer,
      [settingApi.reducerPath]: settingApi.reducer,
      [signatureApi.reducerPath]: signatureApi.reducer,
      [userApi.reducerPath]: userApi.reducer,
      [voiceApi.reducerPath]: voiceApi.reducer,
    },
    middleware: (defaults) =>
      defaults().concat(keepChangesRunning(layers), ...layers.map((layer) => layer.middleware)),
  });
}
