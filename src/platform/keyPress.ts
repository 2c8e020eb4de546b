import type { GestureResponderEvent } from 'react-native';

/** Whether the press came from a key or a screen reader, which have no long press. */
export const isKeyPress = ({ nativeEvent }: GestureResponderEvent): boolean =>
  (nativeEvent as unknown as MouseEvent).detail === 0;
