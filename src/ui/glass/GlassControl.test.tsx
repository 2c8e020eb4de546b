/*
 * Clicks a mounted `GlassControl` through DOM events, and checks the position that its handler
 * gets and which states let a press through.
 */
import { act } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { expect, test, vi } from 'vitest';
import { mount } from '@/testing/mount';
import { GlassControl } from './GlassControl';

function press(control: Element, clientX: number) {
  // A fixed frame, so that the result doesn't depend on layout. Its left edge is at 100, so a
  // click at 170 in the window falls 70 inside the control.
  control.getBoundingClientRect = () => new DOMRect(100, 0, 120, 48);
  act(() => void control.dispatchEvent(new MouseEvent('click', { bubbles: true, clientX, clientY: 20 })));
}

test('tells its handler where inside it the press fell', () => {
  const places: number[] = [];
  const onPress = ({ nativeEvent }: GestureResponderEvent) => places.push(nativeEvent.locationX);
  const { page } = mount(<GlassControl accessibilityLabel="Unread, Star" onPress={onPress} />);
  press(page.querySelector('[role="button"]')!, 170);
  expect(places).toEqual([70]);
});

// `disabled` reaches the `Pressable` and stops the press, while `isInteractive` governs only the
// pressed look once there is a handler.
test.each([
  ['switched off it takes no presses', { disabled: true }, 0],
  ['one that only looks still takes them', { isInteractive: false }, 1],
])('%s', (_, state, presses) => {
  const onPress = vi.fn();
  const { page } = mount(<GlassControl accessibilityLabel="Apply" onPress={onPress} {...state} />);
  press(page.querySelector('[role="button"]')!, 170);
  expect(onPress).toHaveBeenCalledTimes(presses);
});
