import { getStringAsync, setStringAsync } from 'expo-clipboard';
import { AppState } from 'react-native';
import { phoneModule } from './phoneModule.native';
import { createSignal } from './signal';

const isInFront = createSignal(true);
AppState.addEventListener('blur', () => isInFront.set(false));
AppState.addEventListener('focus', () => isInFront.set(true));

/**
 * Only the window in front may read the clipboard. An application that comes back is called active before its window is
 * in front.
 */
export async function readClipboard(): Promise<string> {
  if (!isInFront.get()) {
    await new Promise<void>((resolve) => {
      const stopListening = isInFront.listen(() => {
        stopListening();
        resolve();
      });
    });
  }
  return getStringAsync();
}

export async function writeClipboard(text: string, { isSecret } = { isSecret: false }): Promise<boolean> {
  if (!isSecret) return setStringAsync(text);
  await phoneModule.copySecret(text);
  return true;
}
