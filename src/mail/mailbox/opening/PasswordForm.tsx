/*
 * Renders a password field with its buttons and runs the check that the caller passes as
 * `onSubmit`. The keyboard and the button both lead to `submit`, which refuses blank input, waits
 * for the caller and shows a rejection under the field. A resolved check empties the field, while
 * closing the sheet is left to the caller.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/ui/controls';
import { Input } from '@/ui/inputs';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

interface PasswordFormProps {
  title: string;
  text: string;
  submitTitle: string;
  /** The message of an error that it rejects with stands under the field. */
  onSubmit: (password: string) => void | Promise<void>;
  onClose: () => void;
  /** Between the field and the buttons. */
  children?: ReactNode;
}

/** The content of a sheet that asks for a password. What was typed stays until it is right. */
export function PasswordForm({ title, text, submitTitle, onSubmit, onClose, children }: PasswordFormProps) {
  const { colors } = useTheme();
  const [password, setPassword] = useState('');
  const [error, setError] = useState('');
  const [isChecking, setChecking] = useState(false);

  const submit = async () => {
    // A submission from the keyboard is ignored while the form shows a check as running.
    if (isChecking) return;
    // Only the test trims. A password such as " a " is handed over with its spaces, since they may
    // belong to it.
    if (password.trim() === '') {
      setError('Password is required');
      return;
    }
    setError('');
    setChecking(true);
    try {
      await onSubmit(password);
      setPassword('');
    } catch (failure) {
      // The message of an `Error` is shown as it is, so callers must reject with text meant for
      // the user. Other rejected values get the fixed sentence.
      setError(failure instanceof Error ? failure.message : 'The password is incorrect. Please try again.');
    }
    // Reached after success and failure alike, because the catch does not rethrow.
    setChecking(false);
  };

  return (
    <View style={styles.content}>
      <Typography accessibilityRole="header" font="secondary" weight="700" style={styles.title}>
        {title}
      </Typography>
      <Typography color={colors.textSecondary}>{text}</Typography>
      <Input
        isPassword
        isBottomSheet
        label="Password"
        placeholder="Type password here..."
        autoCapitalize="none"
        value={password}
        error={error}
        onChangeText={(typed) => {
          setPassword(typed);
          setError('');
        }}
        onSubmitEditing={submit}
        containerStyle={styles.field}
      />
      {children}
      <Button title={submitTitle} fullWidth loading={isChecking} onPress={submit} style={styles.submit} />
      <Button title="Cancel" variant="secondary" fullWidth onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingBottom: 8, gap: 8 },
  title: { fontSize: 26, lineHeight: 32 },
  field: { marginTop: 12 },
  submit: { marginTop: 8 },
});
