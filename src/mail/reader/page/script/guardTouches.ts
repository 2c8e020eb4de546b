/** A policy that allows only data addresses, with which the application sends the remaining pictures. */
const NOTHING_MORE =
  "default-src 'none'; style-src 'unsafe-inline'; img-src data:; font-src data:; media-src data:";

/** At least one of these events comes before the browser applies styles such as `:hover` and `:focus`. */
const SIGNS = ['pointerover', 'mouseover', 'pointerdown', 'touchstart', 'keydown', 'focus'];

/**
 * Styles can load a picture for each element that is touched. So a message that draws a keypad could learn what is
 * typed on it. Therefore the first touch adds a policy under which the page loads nothing more. No message can remove
 * it.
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

/**
 * Fields are visible but accept no input, so that the user types nothing into a message. The controls of films don't
 * react either.
 */
export function deadenFields(): void {
  for (const field of Array.from(document.querySelectorAll<HTMLElement>(FIELDS))) field.inert = true;
}
