import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button, type ButtonVariant, Touchable } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { CredentialAutofillAnchor } from './CredentialAutofillAnchor';
import { Input } from './Input';

interface PasswordFormProps {
  title: string;
  text: string;
  /** The account whose password it is, for password managers. They keep no other passwords. */
  username?: string;
  label?: string;
  placeholder?: string;
  /** Said when nothing was typed. */
  emptyMessage?: string;
  submitTitle: string;
  submitVariant?: ButtonVariant;
  /** The message of an error that it rejects with stands under the field. */
  onSubmit: (password: string) => void | Promise<void>;
  onClose: () => void;
  onForgotPassword?: () => void;
  /** Between the field and the buttons. */
  children?: ReactNode;
}

/** The content of a sheet that asks for a password. What was typed stays until it is right. */
export function PasswordForm({
  title,
  text,
  username,
  label = 'Password',
  placeholder = 'Type password here...',
  emptyMessage = 'Password is required',
  submitTitle,
  submitVariant,
  onSubmit,
  onClose,
  onForgotPassword,
  children,
}: PasswordFormProps) {
  const { colors } = useTheme();
  const [password, setPassword] = useState('');
  const [error, setError] = useState('');
  const [isChecking, setChecking] = useState(false);

  const submit = async () => {
    if (isChecking) return;
    if (password.trim() === '') {
      setError(emptyMessage);
      return;
    }
    setError('');
    setChecking(true);
    try {
      await onSubmit(password);
      setPassword('');
    } catch (failure) {
      setError(failure instanceof Error ? failure.message : 'The password is incorrect. Please try again.');
    }
    setChecking(false);
  };

  return (
    <View role="form" style={styles.content}>
      <Typography accessibilityRole="header" font="secondary" weight="700" style={styles.title}>
        {title}
      </Typography>
      <Typography color={colors.textSecondary}>{text}</Typography>
      {username !== undefined && <CredentialAutofillAnchor username={username} />}
      <Input
        isPassword
        isBottomSheet
        label={label}
        placeholder={placeholder}
        autoCapitalize="none"
        autoComplete={username === undefined ? 'off' : 'current-password'}
        blurOnSubmit={false}
        returnKeyType="go"
        value={password}
        error={error}
        onChangeText={(typed) => {
          setPassword(typed);
          setError('');
        }}
        onSubmitEditing={submit}
        containerStyle={styles.field}
      />
      {onForgotPassword && (
        <Touchable onPress={onForgotPassword} hitSlop={12} style={styles.forgot}>
          <Typography variant="body2" color={colors.textLink}>
            Forgot password?
          </Typography>
        </Touchable>
      )}
      {children}
      <Button
        title={submitTitle}
        variant={submitVariant}
        fullWidth
        loading={isChecking}
        onPress={submit}
        style={styles.submit}
      />
      <Button title="Cancel" variant="secondary" fullWidth onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingBottom: 8, gap: 8 },
  title: { fontSize: 26, lineHeight: 32 },
  field: { marginTop: 12 },
  forgot: { alignSelf: 'flex-end', marginVertical: 4 },
  submit: { marginTop: 8 },
});
