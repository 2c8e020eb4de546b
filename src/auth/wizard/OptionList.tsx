/*
 * Draws a group of radio buttons as cards with icon, title and description. The parent owns the
 * choice: a press only reports the key through `onSelect`, and the mark moves when a new
 * `selected` comes back.
 */
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { Glyph, type GlyphName } from '@/ui/icons';
import { getUnchosenColor, useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

export interface Option<Key extends string> {
  /**
   * Has to be unique in the list: it is React's key for the row and decides which row is marked.
   */
  key: Key;
  title: string;
  description: string;
  icon: GlyphName;
}

interface OptionListProps<Key extends string> {
  label: string;
  options: readonly Option<Key>[];
  /**
   * If no option has this key, no row is marked.
   */
  selected: Key;
  /**
   * Also called when the row already selected is pressed.
   */
  onSelect: (key: Key) => void;
}

/** A list of options, one of which is selected. */
export function OptionList<Key extends string>({ label, options, selected, onSelect }: OptionListProps<Key>) {
  return (
    <View role="radiogroup" aria-label={label} style={styles.list}>
      {options.map((option) => (
        <OptionRow
          key={option.key}
          option={option}
          isSelected={option.key === selected}
          onPress={() => onSelect(option.key)}
        />
      ))}
    </View>
  );
}

interface OptionRowProps {
  /**
   * The row doesn't use the key, so it takes options of any key type and needs no type parameter.
   */
  option: Option<string>;
  isSelected: boolean;
  onPress: () => void;
}

function OptionRow({ option: { title, description, icon }, isSelected, onPress }: OptionRowProps) {
  const theme = useTheme();
  const { colors } = theme;
  // Only the colour shows the choice; the border keeps its width, so the texts don't shift when
  // the selection moves.
  const edge = isSelected ? colors.textLink : colors.borderDividerInSettings;
  return (
    <Touchable
      accessibilityRole="radio"
      aria-checked={isSelected}
      aria-label={`${title}. ${description}`}
      onPress={onPress}
      style={[styles.row, { backgroundColor: colors.bgSurface, borderColor: edge }]}
    >
      <Glyph name={icon} color={isSelected ? colors.textLink : colors.iconSecondary} />
      <View style={styles.texts}>
        <Typography variant="description" weight="600">
          {title}
        </Typography>
        <Typography variant="body2" color={colors.textSecondary}>
          {description}
        </Typography>
      </View>
      <View style={[styles.radio, { borderColor: isSelected ? colors.textLink : getUnchosenColor(theme) }]}>
        {isSelected && <View style={[styles.dot, { backgroundColor: colors.textLink }]} />}
      </View>
    </Touchable>
  );
}

/**
 * The ring is 22 wide with a border of 2 on both sides, which leaves 18 inside; the dot of 10 then
 * has 4 around it.
 */
const styles = StyleSheet.create({
  list: { gap: 12 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 72,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderWidth: 1.5,
    borderRadius: 14,
  },
  texts: { flex: 1, gap: 2 },
  radio: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 22,
    height: 22,
    borderWidth: 2,
    borderRadius: 11,
  },
  dot: { width: 10, height: 10, borderRadius: 5 },
});
