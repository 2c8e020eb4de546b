import { AccessibilityInfo, type HostInstance, Keyboard } from 'react-native';

/** Dragging a form closes the keyboard. */
export const KEYBOARD_DISMISS_MODE: 'on-drag' | 'none' = 'on-drag';

/** Has the at sign at hand. */
export const ADDRESS_KEYBOARD: { inputMode?: 'email' } = { inputMode: 'email' };

/** No press takes the focus from a field on a phone. */
export const KEEPS_FIELD_FOCUSED: object = {};

/** The view is told how far to stay above the keyboard. */
export const keepRoomBelowCaret = (_room: number): object => ({});

/** A phone has no Tab key to keep, and its back button stands for Escape: only the screen reader follows. */
export function holdKeyboardFocus(dialog: unknown, _onEscape: () => void): () => void {
  if (dialog) AccessibilityInfo.sendAccessibilityEvent(dialog as HostInstance, 'focus');
  return () => {};
}

/** Its back button stands for the key. */
export const onEscapeKey =
  (_act: () => void): (() => void) =>
  () => {};

/** A screen reader returns to its place by itself. */
export const keepScreenFocus =
  (_screen: unknown): (() => void) =>
  () => {};

export const lendFocus =
  (_part: unknown): (() => void) =>
  () => {};

/** Nobody but the screen reader knows where it is. */
export const keepsFocus = (_id: string): boolean => false;

/** A thumb needs no focus. */
export function focusControl(_control: unknown): void {}
export function offerFocus(_control: unknown): void {}

/** A field that opens the keyboard takes the reader along by itself. */
export function beginReadingAt(part: unknown): void {
  if (part) AccessibilityInfo.sendAccessibilityEvent(part as HostInstance, 'focus');
}

/** A screen reader goes on by itself. */
export function takeFocus(_part: unknown): void {}
export function takeLostFocus(_part: unknown): void {}

/** The screen's keyboard would come up with it. */
export function passLostFocus(_take: () => void): void {}

/** Only fields have the focus on a phone, and each says by itself when it gets it. */
export const staysInside = (_part: unknown, _event: { nativeEvent: unknown }): boolean => false;

/** Views say so themselves on the phone, by their own properties. */
export function setOutOfReach(_part: unknown, _isOut: boolean): void {}

export function hideScreenKeyboard(): void {
  Keyboard.dismiss();
}
