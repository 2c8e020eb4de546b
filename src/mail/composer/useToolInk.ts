import { useTheme } from '@/ui/theme';

/** The colour of the composer's icons. In the dark theme they are whiter than other icons. */
export function useToolInk(): string {
  const { colors, isDark } = useTheme();
  return isDark ? colors.staticWhite : colors.iconPrimary;
}
