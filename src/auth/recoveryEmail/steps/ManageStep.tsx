/*
 * Shows the recovery address that is in use and a row for deleting it. The component keeps no
 * state of its own: the caller passes the address and the progress flag, and a press on the row
 * goes straight to the caller.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { SettingsCardRow, SettingsGroup, SettingsSection } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { RecoveryEmailIntro } from './RecoveryEmailIntro';

interface ManageStepProps {
  email: string;
  /**
   * While true, the delete row is disabled and shows a spinner at its right.
   */
  isDeleting: boolean;
  onDelete: () => void;
}

export function ManageStep({ email, isDeleting, onDelete }: ManageStepProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.step}>
      <RecoveryEmailIntro />
      <SettingsSection title="Your recovery email">
        <SettingsCardRow label={email} />
      </SettingsSection>
      <SettingsGroup caption="You’ll only be able to recover your account with seed phrase">
        <SettingsCardRow
          label="Delete recovery email"
          labelColor={colors.statusErrorMessage}
          disabled={isDeleting}
          onPress={onDelete}
          right={isDeleting && <ActivityIndicator color={colors.textSecondary} />}
        />
      </SettingsGroup>
    </View>
  );
}

const styles = StyleSheet.create({ step: { gap: 24 } });
