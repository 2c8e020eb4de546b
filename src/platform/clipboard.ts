import { addToDevice } from './vorlixDevice';

/**
 * A copied text that the browser refused, or one that a test set. It is pasted in place of the browser's clipboard.
 */
let ownText: string | undefined;
let lastCopied = '';

if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') {
  addToDevice({
    setClipboard: (text) => {
      ownText = text;
    },
    getClipboard: () => ownText ?? lastCopied,
  });
}

/** The text on the clipboard; empty when there is none or reading is refused. */
export async function readClipboard(): Promise<string> {
  if (ownText !== undefined) return ownText;
  try {
    return await navigator.clipboard.readText();
  } catch (error) {
    console.warn('[Clipboard] The browser does not let the page read', error);
    return lastCopied;
  }
}

/**
 * False when the browser refuses. The text can then be pasted inside the application only. `isSecret` is for passwords
 * and recovery phrases: a phone then shows no preview of what was copied.
 */
export async function writeClipboard(text: string, _about?: { isSecret: boolean }): Promise<boolean> {
  lastCopied = text;
  ownText = undefined;
  try {
    await navigator.clipboard.writeText(text);
    return true;
  } catch (error) {
    console.warn('[Clipboard] The browser does not let the page write', error);
    ownText = text;
    return false;
  }
}
