/*
 * Picks the tab bar's colours from the current theme, with some fixed values for dark and light.
 */
import { useMemo } from 'react';
import { useTheme } from '@/ui/theme';

export function useTabBarTheme() {
  const { colors, isDark } = useTheme();
  // The memoised tabs take this object as a prop, and a new one on each render would redraw them
  // all.
  return useMemo(
    () => ({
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

export type MailboxTabBarTheme = ReturnType<typeof useTabBarTheme>;
