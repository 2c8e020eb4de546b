/**
 * Turns touches, clicks and keys anywhere in the document into one zoom factor from 1 to 4, held
 * in a closure. All gestures end in the same step, which sets the strip's `--zoom` property,
 * scrolls to match and then calls back. A click counts as a tap only after a wait, because a
 * second one nearby turns both into a zoom.
 */
const MAX_ZOOM = 4;
const TAP_ZOOM = 2;
/** Two taps within this time are one double tap. */
const DOUBLE_TAP_MS = 280;
const TAP_REACH = 24;

interface Place {
  clientX: number;
  clientY: number;
}

const getDistance = (a: Place, b: Place) => Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY);

/** Two fingers, a double tap or keys enlarge the strip of pages. The point under the fingers stays in place. */
export function enlargeWithFingers(strip: HTMLElement, onTap: () => void, onZoom: () => void): void {
  const scroller = document.documentElement;
  let zoom = 1;

  const zoomTo = (wanted: number, { clientX, clientY }: Place) => {
    const next = Math.max(1, Math.min(MAX_ZOOM, wanted));
    if (next === zoom) return;
    const growth = next / zoom;
    // At scrollTop 300 and clientY 100 a growth of 2 moves the point from 400 to 800. Scrolling to
    // 700 brings it back to 100.
    const left = (scroller.scrollLeft + clientX) * growth - clientX;
    const top = (scroller.scrollTop + clientY) * growth - clientY;
    zoom = next;
    // The strip must grow first, because the browser limits a scroll to the present size.
    strip.style.setProperty('--zoom', String(zoom));
    scroller.scrollTo(left, top);
    onZoom();
  };

  let pinch: { zoom: number; distance: number } | undefined;
  document.addEventListener('touchstart', ({ touches }) => {
    const [first, second] = Array.from(touches);
    // One finger leaves this undefined. A further finger measures anew from the zoom reached so
    // far.
    pinch = first && second && { zoom, distance: getDistance(first, second) };
  });
  document.addEventListener(
    'touchmove',
    (event) => {
      const [first, second] = Array.from(event.touches);
      if (!pinch || !first || !second) return;
      event.preventDefault();
      const middle = {
        clientX: (first.clientX + second.clientX) / 2,
        clientY: (first.clientY + second.clientY) / 2,
      };
      // Measured from the start of the pinch, so small errors don't add up: from 100 to 150 pixels
      // apart, zoom 2 becomes 3.
      zoomTo((pinch.zoom * getDistance(first, second)) / pinch.distance, middle);
    },
    { passive: false },
  );
  document.addEventListener('touchend', () => {
    pinch = undefined;
  });

  let tapped: { place: Place; timer: number } | undefined;
  document.addEventListener('click', (place) => {
    if (tapped && getDistance(tapped.place, place) < TAP_REACH) {
      clearTimeout(tapped.timer);
      tapped = undefined;
      zoomTo(zoom > 1 ? 1 : TAP_ZOOM, place);
      return;
    }
    const timer = window.setTimeout(() => {
      tapped = undefined;
      onTap();
    }, DOUBLE_TAP_MS);
    tapped = { place, timer };
  });

  document.addEventListener('keydown', ({ key }) => {
    const middle = { clientX: innerWidth / 2, clientY: innerHeight / 2 };
    if (key === '+') zoomTo(zoom * 1.5, middle);
    if (key === '-') zoomTo(zoom / 1.5, middle);
  });
}
