/*
 * Keeps secrets in the phone's key store, under options that demand a biometric check. Reads and
 * writes pass through `explainFailure`, which rewords two kinds of failure for the callers; a
 * removal's failure reaches them as it is.
 */
import {
  canUseBiometricAuthentication,
  deleteItemAsync,
  getItemAsync,
  setItemAsync,
} from 'expo-secure-store';
import type { BiometricItem, BiometricPrompt, BiometryKind } from './biometrics';

export type { BiometricItem, BiometricPrompt, BiometryKind } from './biometrics';

/**
 * The service is part of where an item is stored, so reading, writing and removing must all name
 * the same one.
 */
const options = ({ service }: BiometricItem, prompt?: BiometricPrompt) => ({
  keychainService: service,
  requireAuthentication: true,
  authenticationPrompt: prompt?.title ?? 'Confirm access',
});

export async function getBiometryKind(): Promise<BiometryKind | null> {
  return canUseBiometricAuthentication() ? 'Biometrics' : null;
}

export const readBiometricItem = (item: BiometricItem, prompt: BiometricPrompt): Promise<string | null> =>
  explainFailure(getItemAsync(item.userName, options(item, prompt)));

export async function writeBiometricItem(
  item: BiometricItem,
  secret: string,
  prompt?: BiometricPrompt,
): Promise<boolean> {
  // Without usable biometrics nothing is stored and no prompt appears.
  if (!canUseBiometricAuthentication()) return false;
  await explainFailure(setItemAsync(item.userName, secret, options(item, prompt)));
  return true;
}

export const removeBiometricItem = (item: BiometricItem): Promise<void> =>
  deleteItemAsync(item.userName, options(item));

/** The library describes a failure in words. Callers expect the system's numbers. */
async function explainFailure<Value>(request: Promise<Value>): Promise<Value> {
  try {
    // The await is needed: a promise returned without it would reject outside of this try.
    return await request;
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error);
    // The original text stays behind the number, and the original error stays as the cause.
    if (/user canceled/i.test(message)) throw new Error(`code: 13, msg: ${message}`, { cause: error });
    if (/not in the foreground/i.test(message)) {
      throw new Error(`User interaction is not allowed: ${message}`, { cause: error });
    }
    throw error;
  }
}
