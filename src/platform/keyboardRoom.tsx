import type { ComponentType, ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

interface KeyboardRoomProps {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** Ends where the screen's keyboard begins. A browser makes the window lower by itself. */
export const KeyboardRoom: ComponentType<KeyboardRoomProps> = View;
