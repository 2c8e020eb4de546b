/**
 * The arithmetic of rows that are dragged aside. Gestures call it for every touch on the animation thread, so each
 * function is a worklet and reads nothing but its arguments and the numbers below. Velocities are per second.
 */

/** Movement along an axis before it can tell where the finger is going. */
export const SWIPE_DIRECTION_DEADZONE = 4;
/** How far one axis must outweigh the other. */
export const SWIPE_DIRECTION_RATIO = 2.5;
/** A row that was further out and is let go so near to its rest was brought back. */
const REST_REACH = 20;
/** From this speed on, the direction of the fling decides. */
export const SWIPE_RELEASE_VELOCITY = 100;
/** How far beyond the open width a release performs the action. */
export const EXPAND_OVERSWIPE = 72;
export const MAX_COMMIT_FRACTION = 0.9;
/** The same as `EXPAND_OVERSWIPE`: the primary action has taken all the room when the row is ready to act. */
export const OVERSWIPE_PROGRESS_DISTANCE = 72;
export const SECONDARY_ACTION_MIN_OPACITY = 0;
export const OPEN_WIDTH_COMMIT_TRAVEL = 124;
export const POST_ARM_COMMIT_TRAVEL = 44;
/** The row never gets this far beyond the commit threshold, however far the finger goes. */
export const POST_ARM_RUBBER_LIMIT = 44;

export interface SwipeActionLayout {
  edgeGap: number;
  optionGap: number;
  optionSize: number;
}

/** How far a row is moved aside to uncover that many actions. */
export function getSwipeOpenWidth(
  count: number,
  { edgeGap, optionGap, optionSize }: SwipeActionLayout,
): number {
  'worklet';
  if (count <= 0) return 0;
  return 2 * edgeGap + count * optionSize + (count - 1) * optionGap;
}

export type SwipeIntent = 'fail' | 'activate' | 'pending';

/** What the movement since touch-down means: a scroll, a swipe, or nothing yet. */
export function getSwipeGestureIntent(translationX: number, translationY: number): SwipeIntent {
  'worklet';
  const dx = Math.abs(translationX);
  const dy = Math.abs(translationY);
  if (dy > SWIPE_DIRECTION_DEADZONE && dy > SWIPE_DIRECTION_RATIO * dx) return 'fail';
  if (dx > SWIPE_DIRECTION_DEADZONE && SWIPE_DIRECTION_RATIO * dy < dx) return 'activate';
  return 'pending';
}

/** The reveal from which a release performs the action. */
export function getSwipeCommitThreshold(openWidth: number, viewportWidth: number): number {
  'worklet';
  return Math.min(openWidth + EXPAND_OVERSWIPE, MAX_COMMIT_FRACTION * viewportWidth);
}

/** The reveal to which a row travels while it performs the action. */
export function getSwipeCommitTravel(openWidth: number, commitThreshold: number): number {
  'worklet';
  return Math.max(openWidth + OPEN_WIDTH_COMMIT_TRAVEL, commitThreshold + POST_ARM_COMMIT_TRAVEL);
}

export interface SwipeActionGeometry {
  overswipe: number;
  /** From 0 to 1. */
  overswipeProgress: number;
  primaryWidth: number;
  secondaryOpacity: number;
  secondaryTranslation: number;
}

/** Beyond the open width the primary action grows over the others, which fade. */
export function getSwipeActionGeometry(
  reveal: number,
  openWidth: number,
  optionSize: number,
  fullPillWidth: number = optionSize,
): SwipeActionGeometry {
  'worklet';
  const overswipe = Math.max(0, reveal - openWidth);
  const overswipeProgress = Math.min(1, overswipe / OVERSWIPE_PROGRESS_DISTANCE);
  return {
    overswipe,
    overswipeProgress,
    primaryWidth: optionSize + (fullPillWidth - optionSize) * overswipeProgress + overswipe,
    secondaryOpacity: 1 - (1 - SECONDARY_ACTION_MIN_OPACITY) * overswipeProgress,
    secondaryTranslation: overswipe,
  };
}

/** The row follows the finger up to the commit threshold and gives way ever less beyond it. */
export function applyPostArmResistance(reveal: number, commitThreshold: number): number {
  'worklet';
  if (reveal <= commitThreshold) return reveal;
  const beyond = reveal - commitThreshold;
  return commitThreshold + POST_ARM_RUBBER_LIMIT * (1 - Math.exp(-beyond / POST_ARM_RUBBER_LIMIT));
}

export interface SwipeRelease {
  canCommit: boolean;
  commitThreshold: number;
  /** When the finger went down. */
  initialReveal: number;
  openWidth: number;
  reveal: number;
  /** Of the whole touch, where somebody keeps it. */
  furthestReveal?: number;
  side: 'left' | 'right';
  /** Positive toward the right. */
  velocityX: number;
}

export type SwipeDecision = 'commit' | 'open' | 'close';

/** What becomes of the row when the finger lifts. A fling back always spares it the action. */
export function getSwipeReleaseDecision(release: SwipeRelease): SwipeDecision {
  'worklet';
  const { canCommit, commitThreshold, initialReveal, openWidth, reveal, side, velocityX } = release;
  const { furthestReveal = reveal } = release;
  const velocityToReveal = side === 'left' ? velocityX : -velocityX;
  const isFlungBack = velocityToReveal <= -SWIPE_RELEASE_VELOCITY;
  if (canCommit && !isFlungBack && reveal >= commitThreshold) return 'commit';
  if (Math.abs(velocityX) >= SWIPE_RELEASE_VELOCITY) return velocityToReveal > 0 ? 'open' : 'close';
  if (reveal <= REST_REACH && furthestReveal > REST_REACH) return 'close';
  const restingReveal = initialReveal <= 0 ? 0 : openWidth;
  return reveal > restingReveal ? 'open' : 'close';
}
