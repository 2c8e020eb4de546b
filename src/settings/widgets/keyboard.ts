/** Dragging a form closes the keyboard. */
export const KEYBOARD_DISMISS_MODE = 'on-drag';

/** Kept between a focused field and the keyboard. */
export const KEYBOARD_BOTTOM_OFFSET = 16;
