import type { GestureResponderEvent } from 'react-native';

/** Whoever uses the phone's screen reader can rest a finger as well. */
export const isKeyPress = (_event: GestureResponderEvent): boolean => false;
