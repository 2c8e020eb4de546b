/** Pictures of the letter that the application sends later are data addresses. */
const NOTHING_MORE =
  "default-src 'none'; style-src 'unsafe-inline'; img-src data:; font-src data:; media-src data:";

/** The first of these events comes before the browser applies styles such as `:hover` and `:focus`. */
const SIGNS = ['pointerover', 'mouseover', 'pointerdown', 'touchstart', 'keydown', 'focus'];

/**
 * Styles can load another picture for each element that is touched. A letter that draws a keypad would learn what is typed on
 * it. So the first touch adds a policy under which the page loads nothing more. No letter can remove a policy again.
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

/** Fields are shown but take no input, since nobody should type anything into a letter. Films can only play by themselves. */
export function deadenFields(): void {
  for (const field of Array.from(document.querySelectorAll<HTMLElement>(FIELDS))) field.inert = true;
}
