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

export const ThemeContext = createContext<ThemeContext | null>(null);

/** The provider lies outside the error boundary: a broken store must not take the application down with it. */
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
  /** Fixes the variant for everything inside, whatever the user chose. */
  variant?: VariantName;
}

export function ThemeProvider({ children, storage, variant }: ThemeProviderProps) {
  // A device that reports none is taken to be light.
  const systemColorScheme = useSyncExternalStore(onAppearanceChange, getSystemColorScheme) ?? 'light';
  const [themeMode, setThemeMode] = useState(() => readThemeMode(storage));

  const changeTheme = useCallback(
    (mode: ThemeMode) => {
      const next = normalizeThemeMode(mode);
      setThemeMode(next);
      try {
        storage.set(THEME_KEY, next);
      } catch (error) {
        console.warn('[Theme] The chosen appearance cannot be stored:', error);
      }
    },
    [storage],
  );

  const variantTheme = getVariantTheme(variant ?? resolveVariant(themeMode, systemColorScheme));
  const value = useMemo(
    () => ({ ...variantTheme, changeTheme, systemColorScheme, themeMode }) satisfies ThemeContext,
    [variantTheme, changeTheme, systemColorScheme, themeMode],
  );
  return <ThemeContext value={value}>{children}</ThemeContext>;
}
