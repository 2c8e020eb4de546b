import { StyleSheet, View } from 'react-native';
import { PasswordForm } from '@/ui/inputs';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface PasswordBottomSheetProps {
  onClose: () => void;
  /** Rejects with an error, whose message the sheet shows. After success the caller closes the sheet. */
  onSubmit: (password: string) => Promise<void>;
  hint?: string;
}

/**
 * Asks for the password that the sender of a message chose. Give it the message's key: each message begins with an
 * empty field.
 */
export function PasswordBottomSheet({ onClose, onSubmit, hint = '' }: PasswordBottomSheetProps) {
  const { colors } = useTheme();
  return (
    <PasswordForm
      title="Unlock message"
      text="Enter the password set by the sender"
      submitTitle="Unlock"
      onSubmit={onSubmit}
      onClose={onClose}
    >
      {hint !== '' && (
        <View style={styles.hint}>
          <Typography variant="body2" weight="500">
            Password hint:
          </Typography>
          <View style={[styles.box, { backgroundColor: colors.bgSurfaceHovered }]}>
            <Typography>{hint}</Typography>
          </View>
        </View>
      )}
    </PasswordForm>
  );
}

const styles = StyleSheet.create({
  hint: { gap: 6, marginTop: 4 },
  box: { borderRadius: 12, paddingHorizontal: 14, paddingVertical: 12 },
});
