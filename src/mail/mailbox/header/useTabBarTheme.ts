import { useMemo } from 'react';
import { useTheme } from '@/ui/theme';
import type { MailboxTabBarTheme } from '../types';

export function useTabBarTheme(): MailboxTabBarTheme {
  const { colors, isDark } = useTheme();
  return useMemo(
    () => ({
      backgroundColor: colors.bgSurface,
      tabBarColor: colors.bgSearchMobile,
      activeTabColor: isDark ? '#FFFFFF33' : '#FFFFFF',
      activeTextColor: isDark ? '#FFFFFF' : colors.textPrimary,
      inactiveTextColor: isDark ? '#EBEBF599' : '#3C3C4399',
      badgeColor: colors.bgMinorElement,
      badgeTextColor: colors.staticWhite,
    }),
    [colors, isDark],
  );
}
