import { useEffect } from 'react';
import { setSystemBarsContent } from '@/platform/systemBars';
import { useTheme } from '@/ui/theme';

/** The system's clock and buttons stay readable over the application. */
export function ThemedSystemBars() {
  const { isDark, colors } = useTheme();
  useEffect(() => setSystemBarsContent(isDark ? 'light' : 'dark', colors.bgSurface), [isDark, colors]);
  return null;
}
