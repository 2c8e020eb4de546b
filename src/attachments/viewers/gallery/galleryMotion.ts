/**
 * The arithmetic of the gallery: pages side by side, one of which can be enlarged, moved about and thrown away. Gestures
 * call it for every touch on the animation thread, so each function is a worklet and reads nothing but its arguments and
 * the numbers below. Velocities are per second.
 */

export interface Size {
  width: number;
  height: number;
}

export interface Place {
  x: number;
  y: number;
}

/** A place in the window. */
export interface Frame extends Place, Size {}

export const MAX_ZOOM = 4;
/** What a double tap enlarges to. */
export const TAP_ZOOM = 2.5;
/** Between two pages. */
export const PAGE_GAP = 24;
/** From this speed on, in pages, a fling turns the page. */
const FLING_SPEED = 0.6;
/** Of the screen's height: so far a picture is dragged to leave. */
const DISMISSAL_REACH = 0.14;
const DISMISSAL_SPEED = 900;
/** How much of its movement a picture still follows beyond its end. */
const GIVE = 0.3;

export function clamp(value: number, from: number, to: number): number {
  'worklet';
  return Math.max(from, Math.min(to, value));
}

/** How large the picture is when all of it shows. Until its size is known it counts as the whole screen. */
export function fitInto(picture: Size | undefined, screen: Size): Size {
  'worklet';
  if (!picture) return screen;
  const scale = Math.min(screen.width / picture.width, screen.height / picture.height);
  return { width: picture.width * scale, height: picture.height * scale };
}

/** How far an enlarged picture can be moved to either side before its edge shows. */
export function getPanRoom(picture: Size, zoom: number, screen: Size): Place {
  'worklet';
  return {
    x: Math.max(0, (picture.width * zoom - screen.width) / 2),
    y: Math.max(0, (picture.height * zoom - screen.height) / 2),
  };
}

/** Where the picture must lie so that what was under the fingers stays there. Places count from the screen's centre. */
export function zoomAround(before: Place & { zoom: number }, zoom: number, from: Place, to: Place): Place {
  'worklet';
  const growth = zoom / before.zoom;
  return { x: to.x - (from.x - before.x) * growth, y: to.y - (from.y - before.y) * growth };
}

/** The first and the last page give way a little when there is none beyond them. */
export function resistEnds(position: number, pageCount: number): number {
  'worklet';
  const inside = clamp(position, 0, pageCount - 1);
  return inside + (position - inside) * GIVE;
}

/** The page that comes to rest when the finger lifts; `velocity` in pages, positive towards the next. */
export function getNextPage(position: number, page: number, pageCount: number, velocity: number): number {
  'worklet';
  const isFlung = Math.abs(velocity) >= FLING_SPEED && velocity * (position - page) > 0;
  const step = isFlung ? Math.sign(velocity) : Math.round(position - page);
  return clamp(page + clamp(step, -1, 1), 0, pageCount - 1);
}

/** Whether a picture that was dragged up or down leaves. One that is flung back stays. */
export function isThrownAway(distance: number, velocity: number, screenHeight: number): boolean {
  'worklet';
  if (Math.abs(velocity) >= DISMISSAL_SPEED) return velocity * distance > 0;
  return Math.abs(distance) >= screenHeight * DISMISSAL_REACH;
}

/** How much smaller a picture is that is being dragged away. */
export function getPullScale(distance: number, screenHeight: number): number {
  'worklet';
  return 1 - 0.3 * Math.min(1, Math.abs(distance) / screenHeight);
}
