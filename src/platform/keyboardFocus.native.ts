import { AccessibilityInfo, type HostInstance, Keyboard } from 'react-native';

/** Dragging a form closes the keyboard. */
export const KEYBOARD_DISMISS_MODE: 'on-drag' | 'none' = 'on-drag';

/** A keyboard with the at sign. */
export const ADDRESS_KEYBOARD: { inputMode?: 'email' } = { inputMode: 'email' };

/** On a phone a press on a button leaves the focus in the field. */
export const KEEPS_FIELD_FOCUSED: object = {};

/** On the phone the scrolling view itself keeps a distance above the keyboard. */
export const keepRoomBelowCaret = (_room: number): object => ({});

/**
 * Only moves the screen reader into the dialog. The Tab key needs no care, and the back button takes the place of
 * Escape.
 */
export function holdKeyboardFocus(dialog: unknown, _onEscape: () => void): () => void {
  if (dialog) AccessibilityInfo.sendAccessibilityEvent(dialog as HostInstance, 'focus');
  return () => {};
}

/** The phone's back button takes the place of the key. */
export const onEscapeKey =
  (_act: () => void): (() => void) =>
  () => {};

/** A screen reader returns to its place without help. */
export const keepScreenFocus =
  (_screen: unknown): (() => void) =>
  () => {};

export const lendFocus =
  (_part: unknown): (() => void) =>
  () => {};

/** The application can't ask a screen reader where it is. */
export const keepsFocus = (_id: string): boolean => false;

/** Touch needs no focus. */
export function focusControl(_control: unknown): void {}
export function offerFocus(_control: unknown): void {}

/** The screen reader follows a field that opens the keyboard, so only other parts are announced here. */
export function beginReadingAt(part: unknown): void {
  if (part) AccessibilityInfo.sendAccessibilityEvent(part as HostInstance, 'focus');
}

/** A screen reader goes on without help. */
export function takeFocus(_part: unknown): void {}
export function takeLostFocus(_part: unknown): void {}

/** Does nothing: the focus would open the screen's keyboard. */
export function passLostFocus(_take: () => void): void {}

/** Only fields have the focus on a phone, and each reports it itself. */
export const staysInside = (_part: unknown, _event: { nativeEvent: unknown }): boolean => false;

/** On the phone, views have properties for this. */
export function setOutOfReach(_part: unknown, _isOut: boolean): void {}

export function hideScreenKeyboard(): void {
  Keyboard.dismiss();
}
