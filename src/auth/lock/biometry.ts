/*
 * Proves the user's presence by reading an item that the device guards, and keeps the matching
 * flags in the security state. A check waits for the foreground, reads the item, writes it if it
 * is missing, and tries once more if the system refused the prompt as too early.
 * `checkBiometryAvailability` has to store a positive answer before `authenticateWithBiometry`
 * will ask for anything. The thunks turn failures of the platform calls into a result with a fixed
 * error text, so callers look at `success` instead of catching.
 */
import { getAppState, onAppStateChange } from '@/platform/appState';
import {
  type BiometricItem,
  type BiometricPrompt,
  getBiometryKind,
  readBiometricItem,
  removeBiometricItem,
  writeBiometricItem,
} from '@/platform/biometrics';
import { duringSystemPrompt } from '@/platform/systemPrompt';
import type { AppThunk } from '@/store/state';
import type { BiometryType } from '../types';
import { getPlatformBiometryType } from './pin';
import { securityActions } from './securitySlice';

/** The device hands out this item only after a fingerprint or face check. Its content has no meaning. */
const GATE: BiometricItem = { service: 'ved.ozozirozed.uvivoror-ezoz', userName: 'biometry' };

/**
 * The longest wait for the foreground. After it the prompt is tried anyway.
 */
const FOREGROUND_PATIENCE_MS = 3000;
const RETRY_DELAY_MS = 400;

type BiometryError =
  | 'Biometrics not available'
  | 'User cancelled'
  | 'Biometric error'
  | 'Failed to create key'
  | 'Key creation error'
  | 'Key deletion error';

/**
 * The optional `error` on success lets callers read `result.error` without checking `success`
 * first.
 */
type BiometryResult = { success: true; error?: undefined } | { success: false; error: BiometryError };

interface BiometryAvailability {
  available: boolean;
  biometryType: BiometryType | null;
}

const DISPLAY_NAMES: Record<BiometryType, string> = {
  FaceID: 'Face ID',
  TouchID: 'Touch ID',
  Biometrics: 'Fingerprint',
};

export function getBiometryDisplayName(type: BiometryType | null): string {
  return type ? DISPLAY_NAMES[type] : 'Biometrics';
}

const failed = (error: BiometryError): BiometryResult => ({ success: false, error });

/**
 * A thrown value need not be an `Error`; anything else is turned into text, so that the patterns
 * below can still be tested against it.
 */
const getMessage = (error: unknown): string => (error instanceof Error ? error.message : String(error));

/** The system reports a cancellation in words or by a code: by the user (10, 13) or by the system itself (5). */
const isCancellation = (error: unknown): boolean =>
  /canceled the operation|code: (5|10|13)(?!\d)/i.test(getMessage(error));

/**
 * Tells a prompt that came too early from a real failure; only this kind is worth a retry.
 */
const isTooEarly = (error: unknown): boolean => /interaction is not allowed/i.test(getMessage(error));

const wait = (delayMs: number) => new Promise<void>((resolve) => setTimeout(resolve, delayMs));

/** Waits for the foreground, because the system shows no prompt for an application in the background. */
async function untilActive(): Promise<void> {
  if (getAppState() === 'active') return;
  // The promise callback below runs at once, so this placeholder is replaced before the race
  // starts.
  let stopListening = () => {};
  const activation = new Promise<void>((resolve) => {
    stopListening = onAppStateChange((state) => {
      if (state === 'active') resolve();
    });
  });
  // Running out of time doesn't reject: the caller goes on to the prompt, and a refusal as too
  // early is then handled by the retry. The listener is removed whichever side wins.
  await Promise.race([activation, wait(FOREGROUND_PATIENCE_MS)]);
  stopListening();
}

/**
 * The written text is never compared with anything; a check only asks whether some item came back.
 * `createBiometryKey` passes no prompt texts, while a rewrite after a failed read reuses those of
 * the read.
 */
const writeGateItem = (prompt?: BiometricPrompt): Promise<boolean> =>
  duringSystemPrompt(() => writeBiometricItem(GATE, `${Date.now()}-${Math.random()}`, prompt));

/**
 * If the item is missing, or a newly enrolled finger has made it unreadable, it is written again. Writing asks for the
 * same proof.
 */
async function readGateItem(prompt: BiometricPrompt): Promise<boolean> {
  await untilActive();
  const secret = await duringSystemPrompt(() => readBiometricItem(GATE, prompt));
  // Only null leads to a rewrite. A read that throws, for example on a cancellation, skips it, so
  // the user isn't asked again right after refusing.
  return secret !== null || writeGateItem(prompt);
}

/**
 * Makes at most two attempts; an error from the second goes to the caller, even if it is again
 * "too early".
 */
async function readGateItemWhenAllowed(prompt: BiometricPrompt): Promise<boolean> {
  try {
    // The `await` matters: without it a rejected promise would leave the `try` block before the
    // `catch` could see it.
    return await readGateItem(prompt);
  } catch (error) {
    if (!isTooEarly(error)) throw error;
    await wait(RETRY_DELAY_MS);
    return readGateItem(prompt);
  }
}

/**
 * Asks the phone and stores the answer. The stored type is the one that `getPlatformBiometryType`
 * returns, while the result carries the phone's own answer. Without biometrics, or after an error,
 * only the availability flag changes and the stored type stays as it was.
 */
export function checkBiometryAvailability(): AppThunk<Promise<BiometryAvailability>> {
  return async (dispatch) => {
    try {
      const biometryType = await getBiometryKind();
      const available = biometryType !== null;
      dispatch(securityActions.setBiometryAvailable(available));
      if (available) dispatch(securityActions.setBiometryType(getPlatformBiometryType(biometryType)));
      return { available, biometryType };
    } catch (error) {
      console.error('💥 Error checking biometry availability:', error);
      dispatch(securityActions.setBiometryAvailable(false));
      return { available: false, biometryType: null };
    }
  };
}

/** Asks for a fingerprint or face that the device knows. Callers run one check at a time. */
export function authenticateWithBiometry(title = 'Confirm access'): AppThunk<Promise<BiometryResult>> {
  return async (_dispatch, getState) => {
    // Relies on the flag from the last availability check and doesn't ask the phone again.
    if (!getState().security.biometryAvailable) return failed('Biometrics not available');
    try {
      const isProved = await readGateItemWhenAllowed({ title, cancel: 'Cancel' });
      return isProved ? { success: true } : failed('Biometric error');
    } catch (error) {
      // Cancelling is a normal outcome, so it is reported to the caller but not logged.
      if (isCancellation(error)) return failed('User cancelled');
      console.error('💥 Biometry authentication error:', error);
      return failed('Biometric error');
    }
  };
}

/** Turns biometric unlock on. */
export function createBiometryKey(): AppThunk<Promise<BiometryResult>> {
  return async (dispatch) => {
    // Asks the phone afresh, because the stored flag may be outdated or not set yet.
    const { available } = await dispatch(checkBiometryAvailability());
    if (!available) return failed('Biometrics not available');
    try {
      if (!(await writeGateItem())) return failed('Failed to create key');
      // Set only after the item is written, so a cancelled or failed write doesn't switch the
      // feature on.
      dispatch(securityActions.setBiometryEnabled(true));
      return { success: true };
    } catch (error) {
      if (isCancellation(error)) return failed('User cancelled');
      console.error('💥 Error creating biometry key:', error);
      return failed('Key creation error');
    }
  };
}

/** Turns biometric unlock off. */
export function deleteBiometryKey(): AppThunk<Promise<BiometryResult>> {
  return async (dispatch) => {
    try {
      await removeBiometricItem(GATE);
      // Follows the removal: if that throws, biometric unlock stays on in the state.
      dispatch(securityActions.setBiometryEnabled(false));
      return { success: true };
    } catch (error) {
      console.error('💥 Error deleting biometry key:', error);
      return failed('Key deletion error');
    }
  };
}
