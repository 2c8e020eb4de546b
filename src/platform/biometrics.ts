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
  /** The text of the button that ends the check; Android writes its own word for it. */
  cancel: string;
}

/** What a test made of the browser's missing sensor. It outlives a reload, as a phone's settings would. */
const simulation = openKeyValueStore('simulated-biometrics');
let nextAnswer: 'accept' | 'refuse' | 'cancel' = 'accept';
const prompts: string[] = [];

if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') {
  addToDevice({
    setBiometrics: (kind) => (kind ? simulation.set('kind', kind) : simulation.remove('kind')),
    answerBiometrics: (answer) => {
      nextAnswer = answer;
    },
    biometricPrompts: prompts,
  });
}

/** The kind of check that the device offers now; null without a sensor or without an enrolled person. */
export async function getBiometryKind(): Promise<BiometryKind | null> {
  if (process.env.EXPO_PUBLIC_LOCAL_SERVICE !== '1') return null;
  return (simulation.getString('kind') as BiometryKind | undefined) ?? null;
}

const itemKey = ({ service, userName }: BiometricItem) => `item/${service}/${userName}`;

export async function hasBiometricItem(item: BiometricItem): Promise<boolean> {
  return simulation.getString(itemKey(item)) !== undefined;
}

/**
 * Shows the prompt, then gives the item's secret; null when there is none. Rejects when the check fails: the
 * message of a check that the person ended holds "code: 13", or "code: 5" when the system ended it.
 */
export async function readBiometricItem(
  item: BiometricItem,
  prompt: BiometricPrompt,
): Promise<string | null> {
  const secret = simulation.getString(itemKey(item));
  if (secret === undefined) return null;
  askPerson(prompt);
  return secret;
}

/** Replaces an earlier item. Android asks the person here too. False when the device offers no biometrics. */
export async function writeBiometricItem(
  item: BiometricItem,
  secret: string,
  prompt?: BiometricPrompt,
): Promise<boolean> {
  if ((await getBiometryKind()) === null) return false;
  askPerson(prompt);
  simulation.set(itemKey(item), secret);
  return true;
}

export async function removeBiometricItem(item: BiometricItem): Promise<void> {
  simulation.remove(itemKey(item));
}

function askPerson(prompt?: BiometricPrompt): void {
  const answer = nextAnswer;
  nextAnswer = 'accept';
  prompts.push(prompt?.title ?? '');
  if (answer === 'cancel') throw new Error('code: 13, msg: Cancel');
  if (answer === 'refuse') throw new Error('code: 7, msg: Too many attempts. Try again later.');
}
