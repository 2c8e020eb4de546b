import type { GestureResponderEvent } from 'react-native';

/** Always false: with the phone's screen reader a long press is possible. */
export const isKeyPress = (_event: GestureResponderEvent): boolean => false;
