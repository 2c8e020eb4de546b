import { addToDevice } from './vorlixDevice';

/** Copied text that the browser did not take or that a test put there; it is pasted before all else. */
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
 * False where the browser refuses: then the text can be pasted inside the application alone. A phone shows nobody what was
 * copied when it is a secret: a password, or a phrase that opens an account.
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
