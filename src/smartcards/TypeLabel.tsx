/*
 * Sets an icon and a text side by side in the theme's tertiary text colour. The icon keeps its
 * size and the text gives way, so a text too long for the row is cut off within its single line
 * and does not squeeze the icon.
 */
import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface TypeLabelProps {
  icon: IconName;
  text: string;
}

/** The small line above a card's title that names its kind, such as "Package". */
export function TypeLabel({ icon, text }: TypeLabelProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.label}>
      <Icon name={icon} size={14} color={colors.textTertiary} style={styles.icon} />
      <Typography weight="500" color={colors.textTertiary} numberOfLines={1} style={styles.text}>
        {text}
      </Typography>
    </View>
  );
}

/**
 * The capitals come from textTransform, so callers pass "Package" and the card shows "PACKAGE".
 * The line height is 1.2 times the font size: 12 × 1.2 = 14.4.
 */
const styles = StyleSheet.create({
  label: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  icon: { flexShrink: 0 },
  text: { flexShrink: 1, fontSize: 12, lineHeight: 14.4, textTransform: 'uppercase' },
});
