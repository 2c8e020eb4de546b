/** The page keeps what it has, and pictures of the letter that the application hands in. */
const NOTHING_MORE =
  "default-src 'none'; style-src 'unsafe-inline'; img-src data:; font-src data:; media-src data:";

/** Whatever tells the page that somebody is there, before its styles can answer to it. */
const SIGNS = ['pointerover', 'mouseover', 'pointerdown', 'touchstart', 'keydown', 'focus'];

/**
 * Styles can fetch a picture for each box that is touched: a letter that draws a keypad would learn what is typed on it. So
 * the page fetches nothing more once somebody has touched it. A policy can't be taken back, whatever the letter holds.
 */
export function stopFetchingOnTouch(): void {
  const policy = document.createElement('meta');
  policy.httpEquiv = 'Content-Security-Policy';
  policy.content = NOTHING_MORE;
  const stop = () => {
    for (const sign of SIGNS) window.removeEventListener(sign, stop, true);
    document.head.append(policy);
  };
  for (const sign of SIGNS) window.addEventListener(sign, stop, true);
}

const FIELDS = 'input:not([type="button"], [type="submit"], [type="image"]), select, textarea, audio, video';

/** They are drawn and dead: nobody should tell a letter anything. Films play by themselves or not at all. */
export function deadenFields(): void {
  for (const field of Array.from(document.querySelectorAll<HTMLElement>(FIELDS))) field.inert = true;
}
