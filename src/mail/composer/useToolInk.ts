import { useTheme } from '@/ui/theme';

/** The colour of the icons around the letter. In the dark theme they are whiter than icons elsewhere. */
export function useToolInk(): string {
  const { colors, isDark } = useTheme();
  return isDark ? colors.staticWhite : colors.iconPrimary;
}
