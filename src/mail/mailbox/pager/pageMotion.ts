/**
 * How pages follow the finger and come to rest. Positions count in pages: 1.4 lies between the second and the third.
 */

/** A swipe faster than this, in pages a second, moves on to the next page. */
const FLING_SPEED = 0.6;
const LONGEST_SETTLING_MS = 360;
const SHORTEST_SETTLING_MS = 160;
/** Before the first and after the last page the pages follow the finger less and less, up to this part of a page. */
const OVERDRAG_LIMIT = 0.18;

export function resistOverdrag(position: number, lastPage: number): number {
  'worklet';
  const edge = Math.min(lastPage, Math.max(0, position));
  const beyond = position - edge;
  if (beyond === 0) return position;
  const yielded = OVERDRAG_LIMIT * (1 - Math.exp(-Math.abs(beyond) / (2 * OVERDRAG_LIMIT)));
  return edge + Math.sign(beyond) * yielded;
}

/** The page at which the pager rests after the finger lifts. A fast swipe moves on in its direction. */
export function getRestingPage(position: number, speed: number, lastPage: number): number {
  'worklet';
  let page = Math.round(position);
  if (speed >= FLING_SPEED) page = Math.ceil(position);
  else if (speed <= -FLING_SPEED) page = Math.floor(position);
  return Math.min(lastPage, Math.max(0, page));
}

/** The length of the animation, with a cubic ease-out, that begins as fast as the finger was. */
export function getSettlingTime(distance: number, speed: number): number {
  'worklet';
  const time = (3000 * Math.abs(distance)) / Math.max(Math.abs(speed), 0.001);
  return Math.min(LONGEST_SETTLING_MS, Math.max(SHORTEST_SETTLING_MS, time));
}
