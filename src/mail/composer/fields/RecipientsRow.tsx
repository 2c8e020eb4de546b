import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { RecipientField } from '../letter';
import type { ComposerRecipient } from '../types';
import { FieldRow } from './FieldRow';
import { RecipientChip } from './RecipientChip';
import { FIELD_NAMES } from './recipientFields';

interface RecipientsRowProps {
  field: RecipientField;
  recipients: readonly ComposerRecipient[];
  /** With a recipient: to correct it. */
  onOpen: (field: RecipientField, recipient?: ComposerRecipient) => void;
  onChange: (field: RecipientField, recipients: readonly ComposerRecipient[]) => void;
  children?: ReactNode;
}

/** The first recipient of a field and how many follow. */
export function RecipientsRow({ field, recipients, onOpen, onChange, children }: RecipientsRowProps) {
  const { colors } = useTheme();
  const [first, ...others] = recipients;
  const name = FIELD_NAMES[field];
  const addresses = recipients.map((recipient) => recipient.name || recipient.address).join(', ');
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
        <View aria-hidden style={[styles.count, { backgroundColor: colors.bgApp }]}>
          <Typography style={styles.countText}>{`+${others.length}`}</Typography>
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
