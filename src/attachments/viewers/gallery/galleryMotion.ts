/**
 * How the gallery's pages and pictures follow the fingers. Gestures call these functions on the animation thread for
 * every touch, so each is a worklet and uses only its arguments and the numbers below. Velocities are per second.
 */

export interface Size {
  width: number;
  height: number;
}

export interface Place {
  x: number;
  y: number;
}

/** Position and size in the window. */
export interface Frame extends Place, Size {}

export const MAX_ZOOM = 4;
/** The zoom after a double tap. */
export const TAP_ZOOM = 2.5;
/** The space between two pages. */
export const PAGE_GAP = 24;
/** A swipe at this speed or faster, in pages, turns the page. */
const FLING_SPEED = 0.6;
/** A picture that is dragged further than this part of the screen's height closes the gallery. */
const DISMISSAL_REACH = 0.14;
const DISMISSAL_SPEED = 900;
/** Beyond the first and last page the pages follow this part of the finger's movement. */
const GIVE = 0.3;

export function clamp(value: number, from: number, to: number): number {
  'worklet';
  return Math.max(from, Math.min(to, value));
}

/**
 * The size at which the whole picture fits the screen. While its own size is unknown, it counts as the whole screen.
 */
export function fitInto(picture: Size | undefined, screen: Size): Size {
  'worklet';
  if (!picture) return screen;
  const scale = Math.min(screen.width / picture.width, screen.height / picture.height);
  return { width: picture.width * scale, height: picture.height * scale };
}

/** How far an enlarged picture can move to each side until its edge shows. */
export function getPanRoom(picture: Size, zoom: number, screen: Size): Place {
  'worklet';
  return {
    x: Math.max(0, (picture.width * zoom - screen.width) / 2),
    y: Math.max(0, (picture.height * zoom - screen.height) / 2),
  };
}

/**
 * The position of the picture after a zoom that keeps the same point under the fingers. Measured from the screen's
 * centre.
 */
export function zoomAround(before: Place & { zoom: number }, zoom: number, from: Place, to: Place): Place {
  'worklet';
  const growth = zoom / before.zoom;
  return { x: to.x - (from.x - before.x) * growth, y: to.y - (from.y - before.y) * growth };
}

/** Before the first and after the last page the pages follow the finger only a little. */
export function resistEnds(position: number, pageCount: number): number {
  'worklet';
  const inside = clamp(position, 0, pageCount - 1);
  return inside + (position - inside) * GIVE;
}

/**
 * The page at which the gallery rests after the finger lifts. `velocity` is in pages, positive towards the next one.
 */
export function getNextPage(position: number, page: number, pageCount: number, velocity: number): number {
  'worklet';
  const isFlung = Math.abs(velocity) >= FLING_SPEED && velocity * (position - page) > 0;
  const step = isFlung ? Math.sign(velocity) : Math.round(position - page);
  return clamp(page + clamp(step, -1, 1), 0, pageCount - 1);
}

/** Whether dragging a picture up or down closes the gallery. A quick movement back keeps it open. */
export function isThrownAway(distance: number, velocity: number, screenHeight: number): boolean {
  'worklet';
  if (Math.abs(velocity) >= DISMISSAL_SPEED) return velocity * distance > 0;
  return Math.abs(distance) >= screenHeight * DISMISSAL_REACH;
}

/** The scale of a picture that is being dragged away. */
export function getPullScale(distance: number, screenHeight: number): number {
  'worklet';
  return 1 - 0.3 * Math.min(1, Math.abs(distance) / screenHeight);
}
