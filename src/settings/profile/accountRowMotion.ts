import { applyPostArmResistance, getSwipeReleaseDecision, type SwipeDecision } from '@/ui/swipe/swipeMotion';

/** How far a row is moved while its "Log Out" button is open. */
export const ACCOUNT_SWIPE_OPEN_WIDTH = 94;
export const ACCOUNT_PILL_MIN_WIDTH = 78;
export const ACCOUNT_PILL_EDGE_GAP = 8;
export const ACCOUNT_PILL_FADE_DISTANCE = 56;
export const ACCOUNT_PILL_APPEAR_SCALE = 0.5;
export const ACCOUNT_ARM_SNAP_DURATION = 180;
export const ACCOUNT_ARM_LABEL_SCALE = 0.08;
export const ACCOUNT_SWIPE_SPRING_CONFIG = { damping: 34, mass: 1, stiffness: 320 };

/** How far the row is moved to the left, its only direction. */
export function getReveal(translateX: number): number {
  'worklet';
  return Math.max(0, -translateX);
}

/** The row's position under the finger. */
export function followFinger(startX: number, translationX: number, commitThreshold: number): number {
  'worklet';
  const raw = startX + translationX;
  return raw >= 0 ? 0 : -applyPostArmResistance(-raw, commitThreshold);
}

/** Whether the row opens, closes or logs out when the finger lifts. */
export function settleRow(
  startX: number,
  translateX: number,
  velocityX: number,
  commitThreshold: number,
): SwipeDecision {
  'worklet';
  return getSwipeReleaseDecision({
    canCommit: true,
    commitThreshold,
    initialReveal: getReveal(startX),
    openWidth: ACCOUNT_SWIPE_OPEN_WIDTH,
    reveal: getReveal(translateX),
    side: 'right',
    velocityX,
  });
}

export function getPillLook(reveal: number): { width: number; opacity: number; scale: number } {
  'worklet';
  const openness = Math.min(1, reveal / ACCOUNT_SWIPE_OPEN_WIDTH);
  return {
    width: Math.max(ACCOUNT_PILL_MIN_WIDTH, reveal - 2 * ACCOUNT_PILL_EDGE_GAP),
    opacity: Math.min(1, reveal / ACCOUNT_PILL_FADE_DISTANCE),
    scale: ACCOUNT_PILL_APPEAR_SCALE + (1 - ACCOUNT_PILL_APPEAR_SCALE) * openness,
  };
}
