export { KEYBOARD_DISMISS_MODE } from '@/platform/keyboardFocus';

/** Kept between a focused field and the keyboard. */
export const KEYBOARD_BOTTOM_OFFSET = 16;
