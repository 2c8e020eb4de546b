import type { GestureResponderEvent } from 'react-native';

/**
 * A press in the browser is a click, which tells where in the window it fell. One control may stand for several
 * actions side by side, so its handler is told the place inside the control, as on the phone.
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
