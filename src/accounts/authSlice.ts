import { createSlice, type PayloadAction, type Reducer } from '@reduxjs/toolkit';
import { getDeviceTimeZone } from '@/platform/locale';
import {
  type AccountPatch,
  buildDeviceAccount,
  findAccount,
  MAX_ACCOUNTS_PER_DEVICE,
  patchAccount,
  resolveActiveAccount,
  upsertInto,
} from './accountList';
import { clearStoredAuth, getSessionValues, loadAuthState, storeAuthState } from './storedSession';
import type { AuthState, DeviceAccount, RecoveryEmailStatus, RegistrySnapshot, UserProfile } from './types';

/** The session that sign-in, sign-up and recovery pass on. */
export interface AuthSession {
  /**
   * Empty if the service's answer had no id. The account's entry then stays without one until a later answer names it.
   */
  userId: string;
  fullName?: string;
  mainAddress?: string;
  isEnterpriseUser?: boolean;
  encryptedSeedPhrase?: string;
  xpub?: string;
  password?: string;
  accessToken?: string;
}

/** Uses the device's time zone until the user has chosen one. */
export function toStoredProfile(profile: UserProfile): UserProfile {
  const enterprise = profile.subscriptions?.enterprise;
  return {
    ...profile,
    timezone: profile.timezone || getDeviceTimeZone(),
    subscriptions: { plus: profile.subscriptions?.plus ?? false, ...(enterprise && { enterprise }) },
  };
}

/**
 * The entry in `accounts` is the master copy. `token`, `phrases`, `xpub` and `password` of the state are copied from
 * it.
 */
function activate(state: AuthState, userId: string | null): void {
  state.activeUserId = userId;
  Object.assign(state, getSessionValues(state));
}

/** Changes the active account's entry, if there is one. */
function patchCurrent(state: AuthState, patch: AccountPatch): void {
  const current = findAccount(state.accounts, state.activeUserId);
  if (current) patchAccount(current, patch);
  Object.assign(state, getSessionValues(state));
}

/**
 * Gives the active session its id, if it has none yet. If the device has that account already, its entry takes over the
 * values of the newer session.
 */
function nameCurrentSession(state: AuthState, userId: string): boolean {
  const unnamed = state.activeUserId === null ? findAccount(state.accounts, null) : undefined;
  if (!unnamed) return false;
  const known = findAccount(state.accounts, userId);
  if (known) {
    const { isEnterpriseUser, addedAt } = known;
    const signedInAt = unnamed.signedInAt ?? unnamed.addedAt;
    patchAccount(known, { ...unnamed, userId, isEnterpriseUser, addedAt, signedInAt });
    state.accounts = state.accounts.filter((account) => account.userId !== '');
  } else {
    unnamed.userId = userId;
  }
  activate(state, userId);
  return true;
}

const authSlice = createSlice({
  name: 'auth',
  initialState: loadAuthState,
  reducers: {
    setPassword: (state, { payload }: PayloadAction<string>) => {
      patchCurrent(state, { password: payload });
    },
    clearPassword: (state) => {
      patchCurrent(state, { password: null });
    },
    setToken: (state, { payload }: PayloadAction<string>) => {
      patchCurrent(state, { accessToken: payload || null });
    },
    setPhrases: (state, { payload }: PayloadAction<string>) => {
      patchCurrent(state, { encryptedSeedPhrase: payload });
      // Screens save the loaded profile with their own changes. Without this, they would bring the old phrase back.
      if (state.data) state.data.encryptedSeedPhrase = payload;
    },
    setXpub: (state, { payload }: PayloadAction<string>) => {
      patchCurrent(state, { xpub: payload });
    },

    setData: (state, { payload: profile }: PayloadAction<UserProfile>) => {
      state.data = profile;
      if (!profile.id) return;
      if (!nameCurrentSession(state, profile.id) && !findAccount(state.accounts, profile.id)) return;
      activate(state, profile.id);
      patchCurrent(state, {
        fullName: profile.name,
        mainAddress: profile.address,
        subscription: profile.subscriptions?.plus ? 'plus' : null,
        ...(typeof profile.isEnterprise === 'boolean' && { isEnterpriseUser: profile.isEnterprise }),
        ...(profile.encryptedSeedPhrase && { encryptedSeedPhrase: profile.encryptedSeedPhrase }),
        ...(profile.xpub && { xpub: profile.xpub }),
      });
    },
    setRecoveryEmailStatus: (state, { payload }: PayloadAction<RecoveryEmailStatus>) => {
      if (state.data) state.data.recoveryEmailStatus = payload;
    },
    setIsLoading: (state, { payload }: PayloadAction<boolean>) => {
      state.isLoading = payload;
    },
    setIsValidating: (state, { payload }: PayloadAction<boolean>) => {
      state.isValidating = payload;
    },
    /** Makes the next profile count as the account's first one. */
    clearUserData: (state) => {
      state.data = null;
      state.isValidating = false;
      state.isLoading = true;
    },

    /** Adds the session's account, or replaces its entry, and makes it active. */
    registerAuthSession: {
      prepare: (session: AuthSession) => {
        const { userId, fullName, mainAddress, encryptedSeedPhrase, xpub, password, accessToken } = session;
        const now = Date.now();
        const payload: DeviceAccount = {
          userId: userId || '',
          fullName,
          mainAddress,
          encryptedSeedPhrase,
          xpub,
          password,
          accessToken,
          isEnterpriseUser: session.isEnterpriseUser ?? false,
          addedAt: now,
          signedInAt: now,
          openedWith: undefined,
        };
        return { payload };
      },
      reducer: (state, { payload }: PayloadAction<DeviceAccount>) => {
        upsertInto(state.accounts, payload);
        activate(state, payload.userId || null);
      },
    },
    switchAccount: (state, { payload: userId }: PayloadAction<string>) => {
      if (userId && findAccount(state.accounts, userId)) activate(state, userId);
    },
    /**
     * Makes the account active that the service named in an answer. On a full device an unknown account is ignored: it
     * would replace another one, and only the user removes accounts.
     */
    adoptActiveUserId: {
      prepare: (userId: string) => ({ payload: buildDeviceAccount({ userId, isEnterpriseUser: false }) }),
      reducer: (state, { payload }: PayloadAction<DeviceAccount>) => {
        const { userId } = payload;
        if (!userId || userId === state.activeUserId || nameCurrentSession(state, userId)) return;
        if (!findAccount(state.accounts, userId)) {
          if (state.accounts.length >= MAX_ACCOUNTS_PER_DEVICE) return;
          upsertInto(state.accounts, payload);
        }
        activate(state, userId);
      },
    },
    /** Removes the token of an older version, after the account's cookie session has been renewed. */
    dropAccountBearer: (state, { payload: userId }: PayloadAction<string>) => {
      const account = findAccount(state.accounts, userId);
      if (account) patchAccount(account, { accessToken: null });
      activate(state, state.activeUserId);
    },

    /**
     * Takes the accounts after a merge with the service's list. The active account changes only if it is no longer
     * among them.
     */
    syncAccountsRegistry: (state, { payload }: PayloadAction<DeviceAccount[]>) => {
      state.accounts = payload;
      activate(state, resolveActiveAccount(payload, state.activeUserId));
    },
    hydrateAccountsRegistry: (state, { payload }: PayloadAction<RegistrySnapshot>) => {
      state.accounts = payload.accounts;
      activate(state, payload.activeUserId);
    },
    /** Takes what other windows have stored. `activeUserId` is the account that this window shows. */
    followOthers: (state, { payload }: PayloadAction<RegistrySnapshot>) => {
      state.accounts = payload.accounts;
      activate(state, payload.activeUserId);
    },
    clean: (state) => {
      state.data = null;
      state.accounts = [];
      activate(state, null);
    },
  },
});

export const userActions = authSlice.actions;

/** Changes the state without storing it. */
const reduceAuthState = authSlice.reducer;

/**
 * Stores the accounts before the new state is visible, so that other readers of the storage, and the next start, find
 * the same accounts.
 */
export const userReducer: Reducer<AuthState> = (state, action) => {
  const next = reduceAuthState(state, action);
  if (userActions.clean.match(action)) clearStoredAuth();
  else if (state && next !== state && !userActions.followOthers.match(action)) storeAuthState(state, next);
  return next;
};
