import { AccessibilityInfo, type HostInstance, Keyboard } from 'react-native';

/** Dragging a form closes the keyboard. */
export const KEYBOARD_DISMISS_MODE: 'on-drag' | 'none' = 'on-drag';

/** A keyboard with an at sign. */
export const ADDRESS_KEYBOARD: { inputMode?: 'email' } = { inputMode: 'email' };

/** On a phone, pressing a button leaves the focus in the field. */
export const KEEPS_FIELD_FOCUSED: object = {};

/** On a phone the scroll view itself has a property for this. */
export const keepRoomBelowCaret = (_room: number): object => ({});

/** Moves the screen reader into the dialog. A phone has no Tab key, and its back button closes dialogs. */
export function holdKeyboardFocus(dialog: unknown, _onEscape: () => void): () => void {
  if (dialog) AccessibilityInfo.sendAccessibilityEvent(dialog as HostInstance, 'focus');
  return () => {};
}

/** A phone has a back button instead. */
export const onEscapeKey =
  (_act: () => void): (() => void) =>
  () => {};

/** The phone's screen reader returns to its place by itself. */
export const keepScreenFocus =
  (_screen: unknown): (() => void) =>
  () => {};

export const lendFocus =
  (_part: unknown): (() => void) =>
  () => {};

/** The phone doesn't tell which part its screen reader is at. */
export const keepsFocus = (_id: string): boolean => false;

export const isFocusLost = (): boolean => false;

/** Only the keyboard needs this. The screen reader finds the next control by itself. */
export function moveFocus(_target: unknown, _condition?: 'whenFree' | 'outsideDialogs'): void {}

/** Moves the screen reader to the part. A field that opens the keyboard takes it along by itself. */
export function beginReadingAt(part: unknown): void {
  if (part) AccessibilityInfo.sendAccessibilityEvent(part as HostInstance, 'focus');
}

/** On a phone only fields have the focus, and the next field reports its own `focus` event. */
export const staysInside = (_part: unknown, _event: { nativeEvent: unknown }): boolean => false;

/** On the phone, views have properties for this. */
export function setOutOfReach(_part: unknown, _isOut: boolean): void {}

export function hideScreenKeyboard(): void {
  Keyboard.dismiss();
}
