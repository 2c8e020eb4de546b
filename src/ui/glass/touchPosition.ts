import type { GestureResponderEvent } from 'react-native';

/**
 * Adds the position inside the control to a press event, as on the phone: one control may stand for several actions
 * side by side. A browser gives only the position in the window.
 */
export function addTouchPosition(event: GestureResponderEvent): void {
  const press = event.nativeEvent as GestureResponderEvent['nativeEvent'] & Partial<MouseEvent>;
  const control = event.currentTarget as unknown as Partial<Element> | null;
  if (press.locationX !== undefined || press.clientX === undefined || press.clientY === undefined) return;
  const frame = control?.getBoundingClientRect?.();
  if (frame) {
    Object.assign(press, { locationX: press.clientX - frame.left, locationY: press.clientY - frame.top });
  }
}
