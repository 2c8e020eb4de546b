import type { PageMessage } from '../protocol';

const QUICK_LENGTH = 20_000;
/** A phone reads about this many characters without a noticeable delay. */
const CHARACTERS_PER_MS = 400;
const LONGEST_SILENCE_MS = 1000;

/**
 * Reports every change to the application: at once, or after a delay if the text is so long that reading it takes time.
 */
export function tellChanges(
  editor: HTMLElement,
  readHtml: () => string,
  post: (message: PageMessage) => void,
) {
  let change = 0;
  let length = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  /** Reports a delayed change now. */
  function finish() {
    if (timer === undefined) return;
    clearTimeout(timer);
    timer = undefined;
    tell();
  }
  function tell() {
    const html = readHtml();
    length = html.length;
    post({ type: 'content', html, change });
  }

  editor.addEventListener('input', () => {
    change++;
    if (length < QUICK_LENGTH) tell();
    else timer ??= setTimeout(finish, Math.min(length / CHARACTERS_PER_MS, LONGEST_SILENCE_MS));
  });
  editor.addEventListener('blur', finish);
  document.addEventListener('visibilitychange', finish);

  return { finish, getChange: () => change };
}
