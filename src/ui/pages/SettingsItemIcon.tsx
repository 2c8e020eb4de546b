import type { ReactNode } from 'react';

interface SettingsItemIconProps {
  fallback?: ReactNode;
  /** The name of a system symbol, for platforms that have them. */
  symbol?: string;
  color?: string;
  gradient?: { colors: readonly string[]; locations?: readonly number[] };
  glyphColor?: string;
  bare?: boolean;
  weight?: string;
  pointSize?: number;
}

export function SettingsItemIcon({ fallback }: SettingsItemIconProps) {
  return fallback;
}
