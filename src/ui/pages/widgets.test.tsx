/*
 * Mounts `SettingsCardRow` and checks which right end it shows and which presses it passes on.
 */
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { mount } from '@/testing/mount';
import { Typography } from '../typography';
import { SettingsCardRow } from './SettingsCardRow';

const toggle = { value: true, onValueChange: () => {} };

// Each case gives the right end, the row's whole text and the number of switches. The last one
// shows that `null` counts as given: it hides the value, where `undefined` would let "On" appear.
test.each([
  [{ right: <Typography>Change</Typography>, toggle, value: 'On' }, 'PasswordChange', 0],
  [{ toggle, value: 'On', showChevron: true }, 'Password', 1],
  [{ value: 'On', showChevron: true }, 'PasswordOn', 0],
  [{ right: null, value: 'On' }, 'Password', 0],
])('a row shows only one of the things given for its right end (%#)', (end, text, switches) => {
  const { page } = mount(<SettingsCardRow label="Password" {...end} />);
  expect(page.textContent).toBe(text);
  expect(page.querySelectorAll('[role="switch"]')).toHaveLength(switches);
  expect(page.querySelector('[role="button"]')).toBeNull();
});

// The row's `disabled` reaches only its touchable. The switch follows `toggle.disabled`, unset
// here, so pressing it from false reports true.
test('a disabled row ignores presses, its switch does not', () => {
  const onPress = vi.fn();
  const onValueChange = vi.fn();
  const { page } = mount(
    <SettingsCardRow label="Alerts" disabled onPress={onPress} toggle={{ value: false, onValueChange }} />,
  );
  act(() => page.querySelector<HTMLElement>('[role="button"]')!.click());
  act(() => page.querySelector<HTMLElement>('[role="switch"]')!.click());
  expect(onPress).not.toHaveBeenCalled();
  expect(onValueChange).toHaveBeenCalledWith(true);
});
