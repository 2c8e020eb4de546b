/*
 * Shows where the code was mailed and, below that, the field to enter it; the state stays with the
 * caller.
 */
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { RecoveryCodeField, type RecoveryCodeFieldProps } from '../RecoveryCodeField';

/**
 * Leaves out label, so callers can't pass one through to the field.
 */
interface CodeStepProps extends Omit<RecoveryCodeFieldProps, 'label'> {
  /** The address that the code was mailed to. */
  email: string;
}

/**
 * Everything except the address goes to RecoveryCodeField unchanged.
 */
export function CodeStep({ email, ...field }: CodeStepProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.step}>
      <Typography color={colors.textSecondary}>
        Enter the code we sent to <Typography weight="600">{email}</Typography>. If you don’t see the email,
        check your spam folder.
      </Typography>
      <RecoveryCodeField {...field} />
    </View>
  );
}

const styles = StyleSheet.create({ step: { gap: 24 } });
