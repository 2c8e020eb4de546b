/*
 * Draws three cards side by side that act as a radio group for the theme. The selected card
 * follows themeMode from useTheme, and a tap calls changeTheme, so the component keeps no state of
 * its own.
 */
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { Glyph, type GlyphName } from '@/ui/icons';
import { getUnchosenColor, useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/**
 * With "as const" the values stay the literals 'light', 'dark' and 'system' instead of widening to
 * string, while "satisfies" still checks each glyph name.
 */
const THEMES = [
  { label: 'Light', value: 'light', glyph: 'sun' },
  { label: 'Dark', value: 'dark', glyph: 'moon' },
  { label: 'System', value: 'system', glyph: 'half-moon' },
] as const satisfies readonly { label: string; value: string; glyph: GlyphName }[];

const SELECTED_BLUE = '#0088FF';

export function ThemeCards() {
  const theme = useTheme();
  const { colors, themeMode, changeTheme } = theme;
  return (
    <View accessibilityLabel="Theme" accessibilityRole="radiogroup" style={styles.cards}>
      {THEMES.map(({ label, value, glyph }) => {
        // Compares with the chosen mode, not with the colours on display: under 'system' the third
        // card is marked, whether the device is light or dark.
        const isSelected = value === themeMode;
        return (
          <Touchable
            key={value}
            accessibilityLabel={`Theme ${label}`}
            accessibilityRole="radio"
            aria-checked={isSelected}
            onPress={() => changeTheme(value)}
            style={[
              styles.card,
              {
                backgroundColor: colors.bgSurface,
                borderColor: isSelected ? SELECTED_BLUE : colors.bgSurface,
              },
            ]}
          >
            <View
              style={[
                styles.mark,
                isSelected ? styles.selectedMark : { borderWidth: 1.5, borderColor: getUnchosenColor(theme) },
              ]}
            >
              {isSelected && <Glyph name="check" size={14} color="#FFFFFF" />}
            </View>
            <Glyph name={glyph} size={24} color={colors.iconPrimary} />
            <Typography variant="description">{label}</Typography>
          </Touchable>
        );
      })}
    </View>
  );
}

/**
 * The border is 2 wide on selected and unselected cards alike, so a selection changes its colour
 * without moving the content. The mark lies outside the flow; the top padding of 28 is its offset
 * of 8 plus its height of 20, which puts the glyph below it.
 */
const styles = StyleSheet.create({
  cards: { flexDirection: 'row', gap: 12 },
  card: {
    flex: 1,
    alignItems: 'center',
    gap: 8,
    paddingBottom: 16,
    paddingTop: 28,
    borderRadius: 20,
    borderWidth: 2,
  },
  mark: {
    position: 'absolute',
    top: 8,
    right: 8,
    alignItems: 'center',
    justifyContent: 'center',
    width: 20,
    height: 20,
    borderRadius: 10,
  },
  selectedMark: { backgroundColor: SELECTED_BLUE },
});
