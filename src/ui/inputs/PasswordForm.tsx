/*
 * Lays out a password prompt with a title, a text, the field and two buttons, and runs the
 * submission through useForm. The keyboard's go key and the submit button share one submit
 * function, which leads to the check and the caller's onSubmit. Success resets the form if the
 * result is still awaited, while a failure comes back as the field's message. Closing is up to the
 * caller, since a successful submission doesn't call onClose.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button, type ButtonVariant, Touchable } from '../controls';
import { useForm } from '../forms/useForm';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import { CredentialAutofillAnchor } from './CredentialAutofillAnchor';
import { Input } from './Input';

interface PasswordFormProps {
  title: string;
  text: string;
  /** The account of this password, for password managers. Absent for other passwords, which they must not save. */
  username?: string;
  label?: string;
  placeholder?: string;
  /** Shown when the user submits an empty field. */
  emptyMessage?: string;
  submitTitle: string;
  submitVariant?: ButtonVariant;
  /** If it rejects, the error's message appears below the field. */
  onSubmit: (password: string) => void | Promise<void>;
  onClose: () => void;
  onForgotPassword?: () => void;
  /** Placed between the field and the buttons. */
  children?: ReactNode;
}

/**
 * Used when onSubmit fails with something that isn't an Error, such as a rejected string.
 */
const WRONG = 'The password is incorrect. Please try again.';

/** Content of a sheet that asks for a password. A wrong password stays in the field. */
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
  const form = useForm({
    initial: { password: '' },
    // A password of three spaces counts as empty. The trimming is only for this test: onSubmit
    // gets the password exactly as typed, because spaces may belong to it.
    check: ({ password }) => (password.trim() === '' ? { password: emptyMessage } : {}),
    forgetsErrorsOnChange: true,
    onSubmit: async ({ password }, isAwaited) => {
      try {
        // The await must stay inside the try. Without it a rejected promise would miss the catch,
        // and the form could be reset as if the password had been right.
        await onSubmit(password);
        if (isAwaited()) form.reset();
      } catch (failure) {
        // Has the same shape as the result of check: a message under the name of its field.
        return { password: failure instanceof Error ? failure.message : WRONG };
      }
    },
  });
  // void drops the promise, as neither the key nor the button waits for it. The button follows
  // form.isPending instead.
  const submit = () => void form.submit();

  return (
    <View role="form" style={styles.content}>
      <Typography accessibilityRole="header" font="secondary" weight="700" style={styles.title}>
        {title}
      </Typography>
      <Typography color={colors.textSecondary}>{text}</Typography>
      {username !== undefined && <CredentialAutofillAnchor username={username} />}
      <Input
        {...form.field('password')}
        isPassword
        isBottomSheet
        label={label}
        placeholder={placeholder}
        autoCapitalize="none"
        autoComplete={username === undefined ? 'off' : 'current-password'}
        blurOnSubmit={false}
        returnKeyType="go"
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
        loading={form.isPending}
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
