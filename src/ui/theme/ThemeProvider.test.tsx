/*
 * Draws a small screen inside the real provider and records each theme that it receives. A fake
 * media query stands in for the system's appearance and a map, or a pair of failing functions, for
 * the storage. Together they show how the stored choice, the system and the user's change decide
 * the theme, and when its objects stay the same.
 */
import { act } from 'react';
import { renderToString } from 'react-dom/server';
import { View } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { mount } from '@/testing/mount';
import { ThemeProvider, useTheme } from '.';
import type { ThemeContext } from './ThemeProvider';

/** Stands for the system's appearance. Hoisted, because the modules read it as they load. */
const system = vi.hoisted(() => {
  // Each call of `matchMedia` returns this one object, so code that subscribed early still sees
  // later changes.
  const query = Object.assign(new EventTarget(), { matches: false, addListener: () => {} });
  Object.assign(window, { matchMedia: () => query });
  return {
    setDark(isDark: boolean) {
      // Set before the event, so that a listener that reads `matches` gets the new value.
      query.matches = isDark;
      query.dispatchEvent(new Event('change'));
    },
  };
});

// The query outlives a test, so a dark system would otherwise carry over into the next one.
beforeEach(() => system.setDark(false));

interface Storage {
  getString: (key: string) => string | undefined;
  set: (key: string, value: string) => void;
}

/**
 * Without a mode the map is empty and `getString` returns undefined, as when nothing has been
 * chosen yet.
 */
function storageWith(mode?: string): Storage & { stored: Map<string, string> } {
  const stored = new Map(mode === undefined ? [] : [['theme', mode]]);
  return { stored, getString: (key) => stored.get(key), set: (key, value) => void stored.set(key, value) };
}

let seen: ThemeContext[] = [];
beforeEach(() => {
  seen = [];
});

function Screen() {
  const theme = useTheme();
  // One entry for each render, so the last one is the theme on the screen.
  seen.push(theme);
  return <View testID="screen" style={{ backgroundColor: theme.colors.bgElevatedHovered }} />;
}

/**
 * `draw` creates new elements each time. With the same element React could skip the render, and
 * `drawAgain` would prove nothing.
 */
function drawWith(storage: Storage) {
  const draw = () => (
    <ThemeProvider storage={storage}>
      <Screen />
    </ThemeProvider>
  );
  const { render } = mount(draw());
  return { current: () => seen.at(-1)!, drawAgain: () => render(draw()) };
}

// The comparison is exact: "Dark" with a capital is unknown and falls back to the system.
test.each([
  [undefined, 'system'],
  ['dark', 'dark'],
  ['default', 'light'],
  ['Dark', 'system'],
])('a stored "%s" reads as the mode "%s"', (stored, mode) => {
  expect(drawWith(storageWith(stored)).current().themeMode).toBe(mode);
});

test('follows the system live until the user chooses', () => {
  const storage = storageWith();
  const theme = drawWith(storage);
  expect(theme.current()).toMatchObject({ variant: 'default', isDark: false, systemColorScheme: 'light' });

  act(() => system.setDark(true));
  expect(theme.current()).toMatchObject({ variant: 'dark', isDark: true, systemColorScheme: 'dark' });
  expect(theme.current().navigationTheme).toMatchObject({ dark: true, colors: { card: '#212121' } });

  // The system stays dark here, so the light variant can come only from the user's choice.
  act(() => theme.current().changeTheme('light'));
  expect(theme.current()).toMatchObject({
    variant: 'default',
    themeMode: 'light',
    systemColorScheme: 'dark',
  });
  expect(storage.stored.get('theme')).toBe('light');
});

test('hands out the same value while nothing changes', () => {
  const theme = drawWith(storageWith());
  const first = theme.current();
  theme.drawAgain();
  expect(theme.current()).toBe(first);

  // The mode changes from "system" to "light", but both lead to the default variant, so its
  // colours must remain the very same object.
  act(() => first.changeTheme('light'));
  expect(theme.current().colors).toBe(first.colors);
  expect(theme.current().changeTheme).toBe(first.changeTheme);
});

test('a broken store leaves the choice working until the next start', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const fail = () => {
    throw new Error('disk full');
  };
  const theme = drawWith({ getString: fail, set: fail });
  expect(theme.current().themeMode).toBe('system');
  act(() => theme.current().changeTheme('dark'));
  expect(theme.current().isDark).toBe(true);
  // One warning comes from reading at the start, the other from storing the choice.
  expect(warn).toHaveBeenCalledTimes(2);
  warn.mockRestore();
});

// Drawn to a string, the error of the hook reaches the caller directly.
test('there is no theme outside a provider', () => {
  expect(() => renderToString(<Screen />)).toThrow('useTheme must be used within a ThemeProvider');
});

// The style is read back from the DOM, which reports an opaque colour in the `rgb` form.
test('draws the one dark colour that is written without an alpha', () => {
  const { page } = mount(<Screen />, 'dark');
  expect(page.querySelector<HTMLElement>('[data-testid="screen"]')!.style.backgroundColor).toBe(
    'rgb(56, 56, 56)',
  );
});
