/*
 * Provides two kinds of tappable lines for the search screen: an earlier search text with a button
 * that removes it, and a contact. Neither keeps any state; taps go straight to the callbacks of
 * the parent. Both use the same row and text styles, so their icons and texts line up.
 */
import { StyleSheet, View } from 'react-native';
import type { Person } from '@/mail/records';
import { Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { getContactLabel } from './searchPresentation';

interface RecentSearchRowProps {
  text: string;
  onPress: () => void;
  onRemove: () => void;
}

export function RecentSearchRow({ text, onPress, onRemove }: RecentSearchRowProps) {
  // The remove button stands beside the tappable row and not inside it, so a tap on the cross
  // doesn't start the search as well.
  const { colors } = useTheme();
  return (
    <View style={styles.line}>
      <Touchable onPress={onPress} style={styles.row}>
        <Glyph name="clock" size={22} color={colors.iconSecondary} />
        <Typography numberOfLines={1} style={styles.text}>
          {text}
        </Typography>
      </Touchable>
      <Touchable
        accessibilityLabel={`Remove ${text} from recent searches`}
        hitSlop={10}
        onPress={onRemove}
        style={styles.remove}
      >
        <Glyph name="cross" size={16} color={colors.iconSecondary} />
      </Touchable>
    </View>
  );
}

interface ContactRowProps {
  contact: Person;
  onPress: () => void;
}

export function ContactRow({ contact, onPress }: ContactRowProps) {
  const { colors } = useTheme();
  // The address is added only when the label is something else, otherwise it would appear twice.
  // It is nested in the label's text, so both share one line and the end of the address is cut off
  // first.
  const label = getContactLabel(contact);
  return (
    <Touchable onPress={onPress} style={styles.row}>
      <Glyph name="person" size={22} color={colors.iconSecondary} />
      <Typography numberOfLines={1} style={styles.text}>
        {label}
        {label !== contact.address && (
          <Typography color={colors.textSecondary}>{`  ${contact.address}`}</Typography>
        )}
      </Typography>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center' },
  row: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 14, minHeight: 48, paddingHorizontal: 16 },
  text: { flex: 1 },
  remove: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
});
