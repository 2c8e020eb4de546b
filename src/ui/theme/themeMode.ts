import type { VariantName } from './config';

/** The user's choice of appearance. */
export type ThemeMode = 'light' | 'dark' | 'system';
export type SystemColorScheme = 'light' | 'dark';

/** The first releases stored this for the light appearance. */
const FORMER_LIGHT = 'default';

export function normalizeThemeMode(stored: string | undefined): ThemeMode {
  if (stored === 'light' || stored === 'dark' || stored === 'system') return stored;
  return stored === FORMER_LIGHT ? 'light' : 'system';
}

export function resolveVariant(mode: ThemeMode, systemColorScheme: SystemColorScheme): VariantName {
  const scheme = mode === 'system' ? systemColorScheme : mode;
  return scheme === 'dark' ? 'dark' : 'default';
}
