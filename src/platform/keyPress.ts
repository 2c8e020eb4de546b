import type { GestureResponderEvent } from 'react-native';

/** Whether a control was pressed by key or screen reader, which know no long press. */
export const isKeyPress = ({ nativeEvent }: GestureResponderEvent): boolean =>
  (nativeEvent as unknown as MouseEvent).detail === 0;
