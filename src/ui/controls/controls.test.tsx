/*
 * Mounts the controls in a page and checks what a user or a screen reader would notice: presses,
 * opacity, roles and labels. Lookups go through roles and test ids, so these are part of what the
 * tests fix.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { mount } from '@/testing/mount';
import { Typography } from '../typography';
import Button from './Button';
import Skeleton from './Skeleton';
import { Switch } from './Switch';

const button = (page: HTMLElement) => page.querySelector<HTMLElement>('[role="button"]')!;

// Loading blocks the press without fading the button, since it isn't disabled then. Only the
// disabled one gets the opacity 0.5.
test.each([
  ['ready', {}, 1, ''],
  ['loading', { loading: true }, 0, ''],
  ['disabled', { disabled: true }, 0, '0.5'],
])('a button that is %s', (_state, props, presses, opacity) => {
  const onPress = vi.fn();
  const { page } = mount(<Button title="Send" onPress={onPress} {...props} />);
  act(() => button(page).click());
  expect(onPress).toHaveBeenCalledTimes(presses);
  expect(getComputedStyle(button(page)).opacity).toBe(opacity);
  // Hidden below the spinner, the label keeps the button's width.
  expect(page.textContent).toBe('Send');
  // The content view with icons and label comes first in the button, and the spinner is placed
  // after it. Changing that order would make this check look at the wrong element.
  const label = button(page).firstElementChild!;
  expect(getComputedStyle(label).opacity).toBe('loading' in props ? '0' : '');
  expect(button(page).getAttribute('aria-label')).toBe('Send');
});

test('a switch reports the other position and keeps its own until told', () => {
  const onValueChange = vi.fn();
  const { page } = mount(<Switch accessibilityLabel="Notifications" value onValueChange={onValueChange} />);
  const control = page.querySelector<HTMLElement>('[role="switch"]')!;
  act(() => control.click());
  expect(onValueChange).toHaveBeenCalledExactlyOnceWith(false);
  // Nothing has rendered the switch with a new `value`, so it must still show the old one.
  expect(control.getAttribute('aria-checked')).toBe('true');
});

test('a placeholder gives way to the content', () => {
  const content = <Typography>Hello</Typography>;
  const { page, render } = mount(<Skeleton loading>{content}</Skeleton>);
  expect(page.querySelector('[data-testid="skeleton-loader"]')).not.toBeNull();
  // `loading` is left out here, which counts as false.
  render(<Skeleton>{content}</Skeleton>);
  expect(page.textContent).toBe('Hello');
});
