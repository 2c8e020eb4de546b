import { useRef } from 'react';
import type { View } from 'react-native';
import type { MenuAnchor } from './types';

/**
 * Passes the pressed button's rectangle in the window to `onPress`, for the menu that opens beside it. Undefined if it
 * can't be measured.
 */
export function useMenuAnchor(onPress: (anchor?: MenuAnchor) => void) {
  const button = useRef<View>(null);
  const press = () => {
    if (!button.current) return onPress();
    button.current.measureInWindow((x, y, width, height) => onPress({ x, y, width, height }));
  };
  return { button, press };
}
