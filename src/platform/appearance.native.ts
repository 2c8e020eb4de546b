/*
 * Reads the phone's color scheme through React Native and passes on its changes, both narrowed to
 * light, dark or null.
 */
import { Appearance } from 'react-native';
import type { ColorScheme } from './appearance';

export type { ColorScheme } from './appearance';

/**
 * Any other value, such as undefined, becomes null.
 */
const toColorScheme = (scheme: string | null | undefined): ColorScheme =>
  scheme === 'dark' || scheme === 'light' ? scheme : null;

export const getSystemColorScheme = (): ColorScheme => toColorScheme(Appearance.getColorScheme());

export function onAppearanceChange(listener: (scheme: ColorScheme) => void): () => void {
  const subscription = Appearance.addChangeListener(({ colorScheme }) =>
    listener(toColorScheme(colorScheme)),
  );
  return () => subscription.remove();
}
