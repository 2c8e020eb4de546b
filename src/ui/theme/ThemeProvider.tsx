/*
 * Decides which variant the application shows and hands its theme to the components below. The
 * choice is read from the storage at the first render and written back at each change, while the
 * system's scheme arrives through a subscription that redraws the provider.
 */
import { createContext, type ReactNode, useCallback, useMemo, useState, useSyncExternalStore } from 'react';
import { getSystemColorScheme, onAppearanceChange } from '@/platform/appearance';
import type { VariantName } from './config';
import { normalizeThemeMode, resolveVariant, type SystemColorScheme, type ThemeMode } from './themeMode';
import { getVariantTheme, type VariantTheme } from './variantTheme';

const THEME_KEY = 'theme';

interface ThemeStorage {
  getString(key: string): string | undefined;
  set(key: string, value: string): void;
}

export interface ThemeContext extends VariantTheme {
  changeTheme: (mode: ThemeMode) => void;
  systemColorScheme: SystemColorScheme;
  themeMode: ThemeMode;
}

/**
 * The null outside a provider is what lets `useTheme` notice that one is absent.
 */
export const ThemeContext = createContext<ThemeContext | null>(null);

/**
 * Catches errors of the storage: the provider is outside the error boundary, so an error would crash the application.
 */
function readThemeMode(storage: ThemeStorage): ThemeMode {
  try {
    return normalizeThemeMode(storage.getString(THEME_KEY));
  } catch (error) {
    console.warn('[Theme] The stored appearance cannot be read:', error);
    return 'system';
  }
}

interface ThemeProviderProps {
  children: ReactNode;
  storage: ThemeStorage;
  /** Sets the variant for all children, regardless of the user's choice. */
  variant?: VariantName;
}

export function ThemeProvider({ children, storage, variant }: ThemeProviderProps) {
  // Without a reported appearance the light one is used.
  const systemColorScheme = useSyncExternalStore(onAppearanceChange, getSystemColorScheme) ?? 'light';
  // The function form reads the storage only when the provider mounts. A different `storage` prop
  // later does not reload the mode.
  const [themeMode, setThemeMode] = useState(() => readThemeMode(storage));

  const changeTheme = useCallback(
    (mode: ThemeMode) => {
      // Also keeps unknown values out at run time: "default" would become "light" here.
      const next = normalizeThemeMode(mode);
      // Set before the write, so the choice shows even if storing it fails.
      setThemeMode(next);
      try {
        storage.set(THEME_KEY, next);
      } catch (error) {
        console.warn('[Theme] The chosen appearance cannot be stored:', error);
      }
    },
    [storage],
  );

  // A given `variant` wins here, but `themeMode` in the value still reports the user's choice.
  const variantTheme = getVariantTheme(variant ?? resolveVariant(themeMode, systemColorScheme));
  // `getVariantTheme` returns the same object for a variant, so a redraw without a change keeps
  // this value and the consumers of the context need not redraw.
  const value = useMemo(
    () => ({ ...variantTheme, changeTheme, systemColorScheme, themeMode }) satisfies ThemeContext,
    [variantTheme, changeTheme, systemColorScheme, themeMode],
  );
  return <ThemeContext value={value}>{children}</ThemeContext>;
}
