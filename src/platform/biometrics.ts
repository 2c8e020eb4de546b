import { openKeyValueStore } from './keyValueStore';
import { addToDevice } from './vorlixDevice';

export type BiometryKind = 'FaceID' | 'TouchID' | 'Biometrics';

/** An item that the device's key store hands out only after a biometric check. */
export interface BiometricItem {
  service: string;
  userName: string;
}

export interface BiometricPrompt {
  title: string;
  /** The text of the button that cancels the check. Android shows its own word instead. */
  cancel: string;
}

/** A browser has no such store. Builds for the local service simulate one. */
const sensor = process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1' ? createPretendedSensor() : undefined;

/**
 * The kind of check that the device offers now. Null without a sensor, or when the user has enrolled no finger or face.
 */
export async function getBiometryKind(): Promise<BiometryKind | null> {
  return sensor?.getKind() ?? null;
}

/**
 * Shows the prompt, then resolves to the item's secret. Without an item it shows no prompt and resolves to null.
 * Rejects when the check fails: the error's message holds "code: 13" when the user cancelled it, "code: 5" when the
 * system did.
 */
export async function readBiometricItem(
  item: BiometricItem,
  prompt: BiometricPrompt,
): Promise<string | null> {
  return sensor?.read(item, prompt) ?? null;
}

/** Replaces an earlier item, after the same prompt. False when the device offers no biometrics. */
export async function writeBiometricItem(
  item: BiometricItem,
  secret: string,
  prompt?: BiometricPrompt,
): Promise<boolean> {
  return sensor?.write(item, secret, prompt) ?? false;
}

export async function removeBiometricItem(item: BiometricItem): Promise<void> {
  sensor?.remove(item);
}

function createPretendedSensor() {
  // The enrolled finger and the items outlive a reload, as they do on a phone.
  const store = openKeyValueStore('pretended-biometrics');
  const itemKey = ({ service, userName }: BiometricItem) => `item/${service}/${userName}`;
  const getKind = () => store.getString('kind') as BiometryKind | undefined;
  const prompts: string[] = [];
  let nextAnswer: 'accept' | 'refuse' | 'cancel' = 'accept';

  addToDevice({
    setBiometrics: (kind) => (kind ? store.set('kind', kind) : store.remove('kind')),
    answerBiometrics: (answer) => {
      nextAnswer = answer;
    },
    biometricPrompts: prompts,
  });

  function askPerson(prompt?: BiometricPrompt): void {
    const answer = nextAnswer;
    nextAnswer = 'accept';
    prompts.push(prompt?.title ?? '');
    if (answer === 'cancel') throw new Error('code: 13, msg: Cancel');
    if (answer === 'refuse') throw new Error('code: 7, msg: Too many attempts. Try again later.');
  }

  return {
    getKind,
    read: (item: BiometricItem, prompt: BiometricPrompt) => {
      const secret = store.getString(itemKey(item));
      if (secret !== undefined) askPerson(prompt);
      return secret;
    },
    write: (item: BiometricItem, secret: string, prompt?: BiometricPrompt) => {
      if (!getKind()) return false;
      askPerson(prompt);
      store.set(itemKey(item), secret);
      return true;
    },
    remove: (item: BiometricItem) => store.remove(itemKey(item)),
  };
}
