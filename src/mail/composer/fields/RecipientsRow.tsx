/*
 * Condenses a recipient list into one chip and a count inside a pressable row. Pressing the row
 * opens the field for a new recipient, pressing the chip opens it with that recipient, and
 * removing the chip hands the remaining list to onChange. Nothing is stored here, so the next chip
 * appears once the parent passes the new list.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { RecipientField } from '@/mail/outbox/sending/sendForm';
import type { ComposerRecipient } from '@/mail/outbox/types';
import { getSenderName } from '@/mail/people/people';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { FieldRow } from './FieldRow';
import { RecipientChip } from './RecipientChip';
import { needsCorrection } from './recipientEntry';
import { FIELD_NAMES } from './recipientFields';

interface RecipientsRowProps {
  field: RecipientField;
  recipients: readonly ComposerRecipient[];
  /** Opens the field. If a recipient is given, the user corrects its address there. */
  onOpen: (field: RecipientField, recipient?: ComposerRecipient) => void;
  onChange: (field: RecipientField, recipients: readonly ComposerRecipient[]) => void;
  children?: ReactNode;
}

/**
 * A closed address field: one recipient and the number of the others. A recipient that needs a correction comes first.
 */
export function RecipientsRow({ field, recipients, onOpen, onChange, children }: RecipientsRowProps) {
  const { colors, isDark } = useTheme();
  // For a valid A, an invalid B and a valid C, first is B and others are A and C, shown as +2. An
  // empty list gives undefined, so neither chip nor count is drawn.
  const first = recipients.find(needsCorrection) ?? recipients[0];
  const others = recipients.filter((recipient) => recipient !== first);
  // True only if two or more recipients need a correction, since the first of them is in the chip.
  const isErrorHidden = others.some(needsCorrection);
  const errorInk = isDark ? colors.staticWhite : colors.statusErrorMessage;
  const name = FIELD_NAMES[field];
  // Read out in full, because the count is hidden from screen readers.
  const addresses = recipients.map(getSenderName).join(', ');
  return (
    <FieldRow
      label={`${name}:`}
      action={{
        label: addresses ? `${name}, ${addresses}` : name,
        hint: 'Adds recipients',
        onPress: () => onOpen(field),
      }}
    >
      {first && (
        <RecipientChip
          recipient={first}
          onEdit={() => onOpen(field, first)}
          onRemove={() => onChange(field, others)}
        />
      )}
      {others.length > 0 && (
        <View
          aria-hidden
          style={[styles.count, { backgroundColor: isErrorHidden ? colors.statusErrorBg : colors.bgApp }]}
        >
          <Typography
            color={isErrorHidden ? errorInk : colors.textPrimary}
            style={styles.countText}
          >{`+${others.length}`}</Typography>
        </View>
      )}
      <View style={styles.free} />
      {children}
    </FieldRow>
  );
}

const styles = StyleSheet.create({
  count: {
    height: 32,
    paddingHorizontal: 10,
    borderRadius: 16,
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  countText: { fontSize: 15, lineHeight: 19 },
  free: { flex: 1, pointerEvents: 'none' },
});
