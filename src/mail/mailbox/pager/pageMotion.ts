/** The arithmetic of pages under a finger. Positions count in pages: 1.4 lies between the second and the third. */

/** A finger that leaves faster than this, in pages a second, takes the next page along. */
const FLING_SPEED = 0.6;
const LONGEST_SETTLING_MS = 360;
const SHORTEST_SETTLING_MS = 160;
/** Beyond the first and the last page there is nothing to see: the pages follow ever less. */
const OVERDRAG_LIMIT = 0.18;

export function resistOverdrag(position: number, lastPage: number): number {
  'worklet';
  const edge = Math.min(lastPage, Math.max(0, position));
  const beyond = position - edge;
  if (beyond === 0) return position;
  const yielded = OVERDRAG_LIMIT * (1 - Math.exp(-Math.abs(beyond) / (2 * OVERDRAG_LIMIT)));
  return edge + Math.sign(beyond) * yielded;
}

/** Where the pages come to rest when the finger lifts; the speed counts towards later pages. */
export function getRestingPage(position: number, speed: number, lastPage: number): number {
  'worklet';
  let page = Math.round(position);
  if (speed >= FLING_SPEED) page = Math.ceil(position);
  else if (speed <= -FLING_SPEED) page = Math.floor(position);
  return Math.min(lastPage, Math.max(0, page));
}

/** With a cubic ease-out of this length the pages go on as fast as the finger left them. */
export function getSettlingTime(distance: number, speed: number): number {
  'worklet';
  const time = (3000 * Math.abs(distance)) / Math.max(Math.abs(speed), 0.001);
  return Math.min(LONGEST_SETTLING_MS, Math.max(SHORTEST_SETTLING_MS, time));
}
