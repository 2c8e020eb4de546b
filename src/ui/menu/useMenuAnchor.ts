import { useRef } from 'react';
import type { View } from 'react-native';
import type { MenuAnchor } from './types';

/** The rectangle of the pressed button in the window, for the menu that opens beside it; nothing where it has none. */
export function useMenuAnchor(onPress: (anchor?: MenuAnchor) => void) {
  const button = useRef<View>(null);
  const press = () => {
    if (!button.current) return onPress();
    button.current.measureInWindow((x, y, width, height) => onPress({ x, y, width, height }));
  };
  return { button, press };
}
