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

/** False if the phone refuses, for example because the text is too long. */
export async function writeClipboard(text: string, { isSecret } = { isSecret: false }): Promise<boolean> {
  try {
    if (!isSecret) return await setStringAsync(text);
    await phoneModule.copySecret(text);
    return true;
  } catch (error) {
    console.warn('[Clipboard] The phone did not take the text:', error);
    return false;
  }
}
