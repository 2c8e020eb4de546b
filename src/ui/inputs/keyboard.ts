export { KEYBOARD_DISMISS_MODE } from '@/platform/keyboardFocus';

/** The space between a focused field and the keyboard. */
export const KEYBOARD_BOTTOM_OFFSET = 16;
