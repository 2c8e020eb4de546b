import { useEffect } from 'react';
import { setSystemBarsContent } from '@/platform/systemBars';
import { useTheme } from '@/ui/theme';

/** Keeps the phone's clock and buttons readable above the application. */
export function ThemedSystemBars() {
  const { isDark, colors } = useTheme();
  useEffect(() => setSystemBarsContent(isDark ? 'light' : 'dark', colors.bgSurface), [isDark, colors]);
  return null;
}
