import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface FieldRowProps {
  label: string;
  isFirst?: boolean;
  /** Makes the row pressable, except where one of its children handles the press. */
  action?: { label: string; hint?: string; isDisabled?: boolean; onPress: () => void };
  children?: ReactNode;
}

/** One row of the letter's head: a label and its value. */
export function FieldRow({ label, isFirst = false, action, children }: FieldRowProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.row, !isFirst && { borderTopWidth: 1, borderColor: colors.bgBlockquote }]}>
      <Label isHidden={!!action} text={label} />
      {action && (
        <Touchable
          accessibilityLabel={action.label}
          accessibilityHint={action.hint}
          disabled={action.isDisabled}
          onPress={action.onPress}
          style={styles.action}
        />
      )}
      {children}
    </View>
  );
}

/** Memoised, so that typing into the field doesn't render the label again. */
const Label = memo(function Label({ text, isHidden }: { text: string; isHidden: boolean }) {
  const { colors } = useTheme();
  return (
    <Typography aria-hidden={isHidden} color={colors.textTertiary} style={styles.label}>
      {text}
    </Typography>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 52, paddingVertical: 8 },
  // Keeps the focus outline away from the texts.
  action: { position: 'absolute', top: 4, bottom: 4, left: -8, right: -8, borderRadius: 12 },
  label: { fontSize: 17, lineHeight: 23 },
});
