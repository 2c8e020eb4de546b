/*
 * Handles the phone's on-screen keyboard through react-native-keyboard-controller, and borrows
 * types from the page's version so that callers can use either one.
 */
import type { ComponentProps, ReactNode } from 'react';
import { KeyboardAvoidingView, KeyboardEvents, useKeyboardState } from 'react-native-keyboard-controller';
import type { KeyboardRoom as PageRoom, watchKeyboard as watchPage } from './keyboardRoom';

export {
  KeyboardAwareScrollView as KeyboardScrollView,
  KeyboardProvider,
  KeyboardStickyView as KeyboardFooter,
} from 'react-native-keyboard-controller';

export const KeyboardRoom = (room: ComponentProps<typeof PageRoom>): ReactNode => (
  <KeyboardAvoidingView behavior="padding" {...room} />
);

export const useIsKeyboardUp = (): boolean => useKeyboardState((keyboard) => keyboard.isVisible);

export const watchKeyboard: typeof watchPage = ({ onShow, onHide }) => {
  // A callback that was left out puts undefined in this list, which the optional call in the
  // removal skips.
  const listeners = [
    onShow && KeyboardEvents.addListener('keyboardDidShow', onShow),
    onHide && KeyboardEvents.addListener('keyboardDidHide', onHide),
  ];
  return () => {
    for (const listener of listeners) listener?.remove();
  };
};
