/*
 * Draws one menu entry with its optional icon, check mark, submenu arrow and separator. The row
 * only reports the press; whether that opens a submenu or selects the entry is up to the caller.
 */
import { Pressable, StyleSheet, View } from 'react-native';
import { Glyph, type GlyphName, ICON_REGISTRY } from '../icons';
import { findIconName } from '../icons/registry';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import type { ContextMenuItem } from './types';

/**
 * The menu adds up these heights to find its place before anything is laid out, so rows must not
 * grow with their content.
 */
export const ROW_HEIGHT = 46;
export const SEPARATOR_HEIGHT = 9;

const DESTRUCTIVE = '#FF383C';

/**
 * Without a known icon name the row has no glyph, and its title moves to the left edge.
 */
function findGlyph(iconKey: string | undefined): GlyphName | undefined {
  const name = findIconName(iconKey);
  return name && ICON_REGISTRY[name].glyph;
}

export function MenuRow({ item, onPress }: { item: ContextMenuItem; onPress: () => void }) {
  const { colors, isDark } = useTheme();
  const {
    title,
    selected,
    destructive,
    separatorAfter,
    children,
    androidIconKey,
    tintColor,
    secondaryColor,
  } = item;
  // Colours the title and the check mark. The icon takes it only if the item has no tint of its
  // own.
  const color = destructive ? DESTRUCTIVE : colors.textPrimary;
  const glyph = findGlyph(androidIconKey);
  // `aria-expanded` stays false on an entry with children, since the menu replaces its rows
  // instead of unfolding them below. The separator lies outside the pressable part.
  return (
    <>
      <Pressable
        accessibilityRole="menuitem"
        accessibilityLabel={title}
        aria-expanded={children ? false : undefined}
        // For the phone's screen reader. In a browser menu items have no selected state.
        accessibilityState={{ selected: !!selected }}
        aria-current={selected || undefined}
        onPress={onPress}
        style={({ pressed }) => [styles.row, pressed && { backgroundColor: colors.bgElevatedHoveredSolid }]}
      >
        {glyph && <Glyph name={glyph} size={20} color={tintColor ?? color} secondaryColor={secondaryColor} />}
        <Typography color={color} numberOfLines={2} style={styles.title}>
          {title}
        </Typography>
        {selected && <Glyph name="check" size={18} color={color} />}
        {children && <Glyph name="chevron-right" size={16} color={colors.iconSecondary} />}
      </Pressable>
      {separatorAfter && (
        <View style={styles.separatorRoom}>
          <View style={[styles.separator, { backgroundColor: isDark ? '#FFFFFF1F' : '#0000001A' }]} />
        </View>
      )}
    </>
  );
}

/**
 * Two title lines take 2 × 18 = 36 of the row's 46.
 */
const styles = StyleSheet.create({
  row: {
    height: ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
  },
  // Small enough for two lines: long folder names often differ only at their end.
  title: { flex: 1, minWidth: 0, fontSize: 16, lineHeight: 18 },
  separatorRoom: { height: SEPARATOR_HEIGHT, justifyContent: 'center' },
  separator: { height: 1 },
});
