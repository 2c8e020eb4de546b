import {
  canUseBiometricAuthentication,
  deleteItemAsync,
  getItemAsync,
  setItemAsync,
} from 'expo-secure-store';
import type { BiometricItem, BiometricPrompt, BiometryKind } from './biometrics';
import { openKeyValueStore } from './keyValueStore';

export type { BiometricItem, BiometricPrompt, BiometryKind } from './biometrics';

/** Android cannot say whether an item exists without asking the person for it, so that is noted here. */
const notes = () => openKeyValueStore('biometric-items');

const noteKey = ({ service, userName }: BiometricItem) => `${service}/${userName}`;

const options = ({ service }: BiometricItem, prompt?: BiometricPrompt) => ({
  keychainService: service,
  requireAuthentication: true,
  authenticationPrompt: prompt?.title ?? 'Confirm access',
});

export async function getBiometryKind(): Promise<BiometryKind | null> {
  return canUseBiometricAuthentication() ? 'Biometrics' : null;
}

export async function hasBiometricItem(item: BiometricItem): Promise<boolean> {
  return notes().getBoolean(noteKey(item)) ?? false;
}

export async function readBiometricItem(
  item: BiometricItem,
  prompt: BiometricPrompt,
): Promise<string | null> {
  const secret = await explainFailure(getItemAsync(item.userName, options(item, prompt)));
  if (secret !== null) return secret;
  // A newly enrolled finger voids the item without a prompt. Writing it anew asks for the same proof.
  const renewed = String(Date.now());
  return (await writeBiometricItem(item, renewed, prompt)) ? renewed : null;
}

export async function writeBiometricItem(
  item: BiometricItem,
  secret: string,
  prompt?: BiometricPrompt,
): Promise<boolean> {
  if (!canUseBiometricAuthentication()) return false;
  await explainFailure(setItemAsync(item.userName, secret, options(item, prompt)));
  notes().set(noteKey(item), true);
  return true;
}

export async function removeBiometricItem(item: BiometricItem): Promise<void> {
  await deleteItemAsync(item.userName, options(item));
  notes().remove(noteKey(item));
}

/** The library tells in words what callers know by the system's numbers. */
async function explainFailure<Value>(request: Promise<Value>): Promise<Value> {
  try {
    return await request;
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error);
    if (/user canceled/i.test(message)) throw new Error(`code: 13, msg: ${message}`, { cause: error });
    if (/not in the foreground/i.test(message)) {
      throw new Error(`User interaction is not allowed: ${message}`, { cause: error });
    }
    throw error;
  }
}
