/** Gesture bars are low and may be drawn over; bars with buttons are high and must stay free. */
const GESTURE_BAR = 32;
const BUTTON_BAR = 48;

/** The space that content keeps above the system's navigation bar, on top of its own margin. */
export function getNavBarClearance(bottomInset: number): number {
  const share = (bottomInset - GESTURE_BAR) / (BUTTON_BAR - GESTURE_BAR);
  return bottomInset * Math.min(1, Math.max(0, share));
}
