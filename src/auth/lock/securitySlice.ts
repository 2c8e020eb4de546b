import { createSlice, isAnyOf, type PayloadAction, type Reducer } from '@reduxjs/toolkit';
import { userActions } from '@/accounts/authSlice';
import type { BiometryType, LockTime, SecurityState } from '../types';
import { DEFAULT_LOCK_TIME } from './lockTimes';
import { createPinVerifier, getBlockEnd, PIN_BLOCK_DURATION_MS, PIN_MAX_FAILED_ATTEMPTS } from './pin';
import {
  clearStoredSecurity,
  loadSecurityState,
  readSharedSecurity,
  readWrongPins,
  storeSecurityState,
  type WrongPins,
} from './storedSecurity';

const CLEAN_STATE: SecurityState = {
  pinCode: null,
  isPinChecked: true,
  isSecurityOptional: false,
  biometryEnabled: false,
  biometryType: null,
  biometryAvailable: false,
  lockTime: DEFAULT_LOCK_TIME,
  failedAttempts: 0,
  isBlocked: false,
  isInSetupProcess: false,
  isSecuritySetupCompleted: false,
  verificationFailedAttempts: 0,
};

function endBlock(state: SecurityState): void {
  state.failedAttempts = 0;
  state.isBlocked = false;
  delete state.blockUntil;
}

interface CountedPins {
  now: number;
  stored: WrongPins;
}

/** These actions carry the time and the stored count, so that the reducer reads neither clock nor storage. */
const withCount = {
  prepare: () => {
    const now = Date.now();
    return { payload: { now, stored: readWrongPins(now) } };
  },
};

/** Takes the higher of both counts: another window may have counted since, or this one could not store its own count. */
function followCount(state: SecurityState, { now, stored }: CountedPins): void {
  const ownEnd = getBlockEnd(state.blockUntil, now);
  if (state.blockUntil !== undefined && ownEnd === undefined) endBlock(state);
  state.failedAttempts = Math.max(state.failedAttempts, stored.failedAttempts);
  const blockUntil = Math.max(ownEnd ?? 0, stored.blockUntil ?? 0);
  if (blockUntil === 0) return;
  state.blockUntil = blockUntil;
  state.isBlocked = true;
}

interface SharedLock {
  /** Undefined if no lock is stored, or it can't be read. */
  stored: SecurityState | undefined;
  /** What this window has on screen, compared with the moment before. */
  screen: 'same account' | 'another account' | 'no account';
}

/**
 * Whether the window stays unlocked under the PIN of another one. With its own account on screen it does, until it
 * locks the next time. Without an account nobody has signed in here, so a new PIN counts at once, as at a start.
 */
function staysOpen(state: SecurityState, { stored, screen }: SharedLock): boolean {
  if (!stored?.pinCode) return true;
  if (screen === 'same account') return state.isPinChecked;
  return screen === 'no account' && state.isPinChecked && state.pinCode === stored.pinCode;
}

const securitySlice = createSlice({
  name: 'security',
  initialState: loadSecurityState,
  reducers: {
    /** Called with the PIN; the action carries only its verifier. */
    setPinCode: {
      prepare: (pin: string) => ({ payload: createPinVerifier(pin) }),
      reducer: (state, { payload: verifier }: PayloadAction<string>) => {
        state.pinCode = verifier;
        state.isSecurityOptional = false;
        state.isSecuritySetupCompleted = true;
      },
    },
    clearPinCode: (state) => {
      state.pinCode = null;
      state.isPinChecked = true;
      state.isSecurityOptional = true;
      state.biometryEnabled = false;
      state.isSecuritySetupCompleted = true;
      endBlock(state);
    },
    setPinChecked: (state, { payload }: PayloadAction<boolean>) => {
      state.isPinChecked = payload;
      if (!payload) return;
      endBlock(state);
      state.verificationFailedAttempts = 0;
    },
    setBiometryEnabled: (state, { payload }: PayloadAction<boolean>) => {
      state.biometryEnabled = payload;
      if (payload && state.pinCode) state.isSecuritySetupCompleted = true;
    },
    setBiometryType: (state, { payload }: PayloadAction<BiometryType | null>) => {
      state.biometryType = payload;
    },
    setBiometryAvailable: (state, { payload }: PayloadAction<boolean>) => {
      state.biometryAvailable = payload;
    },
    setLockTime: (state, { payload }: PayloadAction<LockTime>) => {
      state.lockTime = payload;
    },
    incrementFailedAttempts: {
      ...withCount,
      reducer: (state, { payload }: PayloadAction<CountedPins>) => {
        followCount(state, payload);
        state.failedAttempts += 1;
        if (state.failedAttempts < PIN_MAX_FAILED_ATTEMPTS) return;
        state.blockUntil = payload.now + PIN_BLOCK_DURATION_MS;
        state.isBlocked = true;
      },
    },
    resetFailedAttempts: endBlock,
    incrementVerificationFailedAttempts: (state) => {
      state.verificationFailedAttempts += 1;
    },
    resetVerificationFailedAttempts: (state) => {
      state.verificationFailedAttempts = 0;
    },
    checkBlockStatus: {
      ...withCount,
      reducer: (state, { payload }: PayloadAction<CountedPins>) => followCount(state, payload),
    },
    setSetupCompleted: (state, { payload }: PayloadAction<boolean>) => {
      if (!payload) return;
      state.isInSetupProcess = false;
      state.isSecuritySetupCompleted = true;
    },
    /** While the user is setting up the PIN, the application doesn't lock. */
    setInSetupProcess: (state, { payload }: PayloadAction<boolean>) => {
      state.isInSetupProcess = payload;
    },
    skipSecuritySetup: (state) => {
      state.isPinChecked = !state.pinCode;
      state.isSecurityOptional = !state.pinCode;
      state.isInSetupProcess = false;
      state.isSecuritySetupCompleted = true;
    },
    /** Takes the lock that other windows have stored. */
    followOthers: {
      prepare: (screen: SharedLock['screen']) => ({ payload: { stored: readSharedSecurity(), screen } }),
      reducer: (state, { payload }: PayloadAction<SharedLock>) => {
        const { stored, screen } = payload;
        // A missing record doesn't open the lock of an account: the last sign-out removes it before the accounts.
        if (!stored) return screen === 'no account' ? CLEAN_STATE : state;
        const isPinChecked = staysOpen(state, payload);
        const { biometryAvailable, isInSetupProcess, verificationFailedAttempts } = state;
        return {
          ...stored,
          isPinChecked,
          // Wrong PINs in another window don't close one that is open.
          isBlocked: stored.isBlocked && (state.isBlocked || !isPinChecked),
          biometryAvailable,
          isInSetupProcess,
          verificationFailedAttempts,
        };
      },
    },
    clean: () => CLEAN_STATE,
  },
  extraReducers: (builder) => {
    builder.addCase(userActions.clean, () => CLEAN_STATE);
  },
});

export const securityActions = securitySlice.actions;

/** When the last account is gone, the lock is removed too. */
const isClean = isAnyOf(securityActions.clean, userActions.clean);

/** Also writes each change to storage at once, so that it survives if the application is killed. */
export const securityReducer: Reducer<SecurityState> = (state, action) => {
  const next = securitySlice.reducer(state, action);
  if (isClean(action)) clearStoredSecurity();
  else if (state && next !== state && !securityActions.followOthers.match(action)) {
    storeSecurityState(state, next);
  }
  return next;
};
