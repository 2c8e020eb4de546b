import { holdPictures } from './holdPictures';

/**
 * Allows redirects of requests that are under way, and no new request: browsers compare paths only for addresses that
 * weren't reached by a redirect, and no address has the path "/.".
 */
const REDIRECTS = 'http://*:*/.';

/** Data addresses stay allowed, because the application sends the message's own pictures with them. */
const NOTHING_NEW = [
  "default-src 'none'",
  `style-src 'unsafe-inline' ${REDIRECTS}`,
  ...['img-src', 'font-src', 'media-src'].map((directive) => `${directive} data: ${REDIRECTS}`),
].join('; ');

/** The time in which a page may begin requests, even if it hasn't loaded. */
const REQUESTS_MS = 30_000;
/** Enough for large pictures over a slow network. */
const ANSWERS_MS = 120_000;

/** At least one of these events comes before the browser applies styles such as `:hover` and `:focus`. */
const TOUCHES = ['pointerover', 'mouseover', 'pointerdown', 'touchstart', 'keydown', 'focus'];

/**
 * After its load event, the page requests nothing more. An animation could request a picture every second, and tell the
 * sender how long the message is open. Styles can also load a picture for each element that is touched, so that a drawn
 * keypad would tell what is typed on it. Therefore the first touch ends the requests too. Nothing in the message can lift
 * the policy.
 */
export function endRequests(): void {
  const policy = document.createElement('meta');
  policy.httpEquiv = 'Content-Security-Policy';
  policy.content = NOTHING_NEW;
  const waiting = new AbortController();
  const { signal } = waiting;
  let isDrawn = false;
  let isDue = false;
  const end = () => {
    isDue = true;
    if (!isDrawn || signal.aborted) return;
    waiting.abort();
    holdPictures();
    // The browser takes up the changes of pictures in a microtask. Under the policy it would drop these pictures.
    queueMicrotask(() => document.head.append(policy));
  };
  // The browser requests the pictures of styles when it first draws the page, which may be after the load event.
  const waitForDrawing = () => {
    isDrawn = false;
    requestAnimationFrame(() =>
      setTimeout(() => {
        isDrawn = true;
        if (isDue) end();
      }),
    );
  };
  const endWhenLaidOut = () => {
    if (document.documentElement.clientWidth > 0) return end();
    // The view has no size yet. When it gets one, the browser chooses the pictures for it.
    const endWhenDrawn = () => {
      waitForDrawing();
      end();
    };
    window.addEventListener('resize', endWhenDrawn, { signal });
  };
  waitForDrawing();
  window.addEventListener('load', endWhenLaidOut, { signal });
  for (const touch of TOUCHES) window.addEventListener(touch, end, { signal, capture: true });
  setTimeout(end, REQUESTS_MS);
  // A server that never finishes its answer would see when the message is closed.
  setTimeout(() => window.stop(), ANSWERS_MS);
}
