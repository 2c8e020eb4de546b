import type { ReactNode } from 'react';

interface SettingsItemIconProps {
  fallback?: ReactNode;
  /** The system's own symbol on its tile, for a platform that has such symbols. */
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
