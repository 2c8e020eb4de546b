/**
 * How far a row moves under the finger, and what happens when the finger lifts. Rows of mail and rows of accounts share
 * these rules. Gestures call them on the animation thread for every touch, so each function is a worklet and uses only
 * its arguments and the numbers below. Velocities are per second.
 */

/** Shorter movements along an axis have no direction yet. */
export const SWIPE_DIRECTION_DEADZONE = 4;
/** One axis must have this many times the movement of the other. */
export const SWIPE_DIRECTION_RATIO = 2.5;
/** If the user moves a row back to within this distance of its closed position, it closes. */
const REST_REACH = 20;
/** At this speed or faster, the direction of the finger decides. */
export const SWIPE_RELEASE_VELOCITY = 100;
/** If the row is released this far beyond its open position, the action is performed. */
export const EXPAND_OVERSWIPE = 72;
export const MAX_COMMIT_FRACTION = 0.9;
/** Equal to `EXPAND_OVERSWIPE`: the primary action covers the others exactly when a release would perform it. */
export const OVERSWIPE_PROGRESS_DISTANCE = 72;
export const SECONDARY_ACTION_MIN_OPACITY = 0;
export const OPEN_WIDTH_COMMIT_TRAVEL = 124;
export const POST_ARM_COMMIT_TRAVEL = 44;
/** The row always stays within this distance beyond the commit threshold, however far the finger moves. */
export const POST_ARM_RUBBER_LIMIT = 44;

export interface SwipeActionLayout {
  edgeGap: number;
  optionGap: number;
  optionSize: number;
}

/** How far a row moves aside to show `count` actions. */
export function getSwipeOpenWidth(
  count: number,
  { edgeGap, optionGap, optionSize }: SwipeActionLayout,
): number {
  'worklet';
  if (count <= 0) return 0;
  return 2 * edgeGap + count * optionSize + (count - 1) * optionGap;
}

type SwipeIntent = 'fail' | 'activate' | 'pending';

/**
 * Whether the movement since the finger went down is a scroll ("fail"), a swipe ("activate"), or still too short to
 * tell.
 */
export function getSwipeGestureIntent(translationX: number, translationY: number): SwipeIntent {
  'worklet';
  const dx = Math.abs(translationX);
  const dy = Math.abs(translationY);
  if (dy > SWIPE_DIRECTION_DEADZONE && dy > SWIPE_DIRECTION_RATIO * dx) return 'fail';
  if (dx > SWIPE_DIRECTION_DEADZONE && SWIPE_DIRECTION_RATIO * dy < dx) return 'activate';
  return 'pending';
}

/** The distance from which a release performs the action. */
export function getSwipeCommitThreshold(openWidth: number, viewportWidth: number): number {
  'worklet';
  return Math.min(openWidth + EXPAND_OVERSWIPE, MAX_COMMIT_FRACTION * viewportWidth);
}

/** The distance that the row moves while the action is performed. */
export function getSwipeCommitTravel(openWidth: number, commitThreshold: number): number {
  'worklet';
  return Math.max(openWidth + OPEN_WIDTH_COMMIT_TRAVEL, commitThreshold + POST_ARM_COMMIT_TRAVEL);
}

interface SwipeActionGeometry {
  overswipe: number;
  /** From 0 to 1. */
  overswipeProgress: number;
  primaryWidth: number;
  secondaryOpacity: number;
  secondaryTranslation: number;
}

/** Sizes of the actions. Beyond the open position the primary action grows and the others fade. */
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

/** The row follows the finger up to the commit threshold, and less and less beyond it. */
export function applyPostArmResistance(reveal: number, commitThreshold: number): number {
  'worklet';
  if (reveal <= commitThreshold) return reveal;
  const beyond = reveal - commitThreshold;
  return commitThreshold + POST_ARM_RUBBER_LIMIT * (1 - Math.exp(-beyond / POST_ARM_RUBBER_LIMIT));
}

export interface SwipeRelease {
  canCommit: boolean;
  commitThreshold: number;
  /** The distance when the finger went down. */
  initialReveal: number;
  openWidth: number;
  reveal: number;
  /** The largest distance during the touch. Optional. */
  furthestReveal?: number;
  side: 'left' | 'right';
  /** Positive toward the right. */
  velocityX: number;
}

export type SwipeDecision = 'commit' | 'open' | 'close';

/** What happens when the finger lifts. A quick movement back never performs the action. */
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
