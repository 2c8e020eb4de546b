/*
 * Draws a recipient as a pill with two press targets: the body asks the parent to edit, the cross
 * asks it to remove. One test, needsCorrection, decides both the colours and the spoken label, so
 * what is seen and what is read out agree. The chip changes nothing itself.
 */
import { StyleSheet, View } from 'react-native';
import type { ComposerRecipient } from '@/mail/outbox/types';
import { getSenderName } from '@/mail/people/people';
import { Avatar } from '@/ui/avatar';
import { Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { needsCorrection } from './recipientEntry';

interface RecipientChipProps {
  recipient: ComposerRecipient;
  onEdit: () => void;
  onRemove: () => void;
}

/** One recipient. An invalid address, or one without a key that the letter needs, is highlighted. */
export function RecipientChip({ recipient, onEdit, onRemove }: RecipientChipProps) {
  const { colors, isDark } = useTheme();
  const valid = !needsCorrection(recipient);
  const title = getSenderName(recipient);
  // On the dark theme the text turns white and the edge has the colour of the error background, so
  // it disappears; on the light theme edge and text share one colour.
  const errorInk = isDark ? colors.staticWhite : colors.statusErrorMessage;
  const errorEdge = isDark ? colors.statusErrorBg : colors.statusErrorMessage;
  return (
    <View
      style={[
        styles.chip,
        valid
          ? { backgroundColor: colors.bgApp, borderColor: 'transparent' }
          : { backgroundColor: colors.statusErrorBg, borderColor: errorEdge },
      ]}
    >
      <Touchable
        accessibilityLabel={valid ? title : `${title}, check this address`}
        accessibilityHint="Edits the recipient"
        onPress={onEdit}
        style={styles.body}
      >
        <Avatar name={title} size={24} letterStyle={styles.letter} />
        <Typography numberOfLines={1} color={valid ? colors.textPrimary : errorInk} style={styles.name}>
          {title}
        </Typography>
      </Touchable>
      <Touchable accessibilityLabel={`Remove ${title}`} hitSlop={10} onPress={onRemove} style={styles.remove}>
        <Glyph name="cross" size={16} color={valid && !isDark ? colors.iconSecondary : errorInk} />
      </Touchable>
    </View>
  );
}

/**
 * The border is there for valid recipients too, only transparent, so the chip's frame stays the
 * same when its state changes. The cross measures 16, and a hitSlop of 10 on each side makes its
 * target 36 wide.
 */
const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    flexShrink: 1,
    maxWidth: '100%',
    height: 32,
    paddingLeft: 4,
    paddingRight: 8,
    borderRadius: 16,
    borderWidth: 1,
    gap: 6,
  },
  body: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, gap: 6 },
  letter: { fontSize: 12, lineHeight: 18 },
  name: { flexShrink: 1, fontSize: 15, lineHeight: 19 },
  remove: { width: 16, height: 16 },
});
