/**
 * Navigation bars up to this height are gesture bars, which content may cover. Higher ones have buttons and must stay
 * free.
 */
const GESTURE_BAR = 32;
const BUTTON_BAR = 48;

/** The space that content keeps free above the phone's navigation bar, in addition to its own margin. */
export function getNavBarClearance(bottomInset: number): number {
  const share = (bottomInset - GESTURE_BAR) / (BUTTON_BAR - GESTURE_BAR);
  return bottomInset * Math.min(1, Math.max(0, share));
}
