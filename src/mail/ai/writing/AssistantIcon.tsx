/*
 * Draws a glyph at size 20, white in dark mode and in the primary icon colour otherwise.
 */
import { Glyph, type GlyphName } from '@/ui/icons';
import { useTheme } from '@/ui/theme';

export function AssistantIcon({ name }: { name: GlyphName }) {
  const { colors, isDark } = useTheme();
  return <Glyph name={name} size={20} color={isDark ? colors.staticWhite : colors.iconPrimary} />;
}
