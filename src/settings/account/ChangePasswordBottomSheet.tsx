/*
 * Shows a bottom sheet in which the user replaces the account's password by typing the current one
 * and a new one. The outer component supplies the sheet and its advice text, while the inner form
 * holds the values, the validation and the last failure message. A submit dispatches the change
 * and passes its end to tellEnd, which picks the handler for success, failure or an unknown
 * result. Success raises an alert and closes the sheet if the form is still awaited; other ends
 * leave it open with a message.
 */
import { type Ref, useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { userSelectors } from '@/accounts/userSelectors';
import { tellEnd } from '@/api/changes';
import { PASSWORD_CHANGED } from '@/auth/credentials/newPassword';
import { NEW_PASSWORD_FIELD } from '@/auth/sharedSteps/newPasswordField';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { Button } from '@/ui/controls';
import { useForm } from '@/ui/forms';
import { CredentialAutofillAnchor, Input } from '@/ui/inputs';
import { MessageSheet } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { showErrorToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import { changePassword, describePasswordFailure, type PasswordChange } from './changePassword';
import { ChangePasswordSchema } from './changePasswordSchema';

interface ChangePasswordBottomSheetProps {
  ref?: Ref<BottomSheetHandle>;
  /** Called when the sheet closes, however that happens, and after the password was changed. */
  onClose: () => void;
  onForgotPassword?: () => void;
}

/**
 * The ref stays with the sheet and the remaining props go on to the form. onClose is wired twice,
 * to the sheet's dismissal and to a successful change, so an owner must cope with a second call
 * for the same closing.
 */
export function ChangePasswordBottomSheet({ ref, ...form }: ChangePasswordBottomSheetProps) {
  return (
    <MessageSheet
      ref={ref}
      title="Change password"
      texts={[
        'To create a strong password, use at least 8 symbols including letters, numbers and special symbols',
      ]}
      onDismiss={form.onClose}
    >
      <ChangePasswordForm {...form} />
    </MessageSheet>
  );
}

const NOT_LOADED = 'Your account is still loading. Please try again in a moment.';
const EMPTY: PasswordChange = { currentPassword: '', newPassword: '' };

function ChangePasswordForm({
  onClose,
  onForgotPassword,
}: Pick<ChangePasswordBottomSheetProps, 'onClose' | 'onForgotPassword'>) {
  const dispatch = useAppDispatch();
  const { colors } = useTheme();
  // The empty fallback only feeds the autofill anchor. The change itself reads the address from
  // the store again and gives up if there is none.
  const address = useAppSelector(userSelectors.getMainAddress) ?? '';
  const newPasswordField = useRef<TextInput>(null);
  const [failure, setFailure] = useState('');

  const form = useForm({
    initial: EMPTY,
    check: (values) => ChangePasswordSchema.validate(values),
    checksOnBlur: true,
    onSubmit: async (values, isAwaited) => {
      // Clears the message of the previous attempt, so that an old failure doesn't stand beside a
      // running request.
      setFailure('');
      const end = await dispatch(changePassword(values));
      // Null means the store had no seed phrase or no address, so no request was made and the same
      // values can be submitted again later.
      if (!end) return setFailure(NOT_LOADED);
      // isAwaited is asked when the end arrives, not when the request starts. If it says no by
      // then, the text goes to a toast, because a message inside the form could go unseen.
      const complain = (text: string) => (isAwaited() ? setFailure(text) : showErrorToast(text));
      await tellEnd(end, {
        done: () => {
          VorlixAlert.alert('Success', PASSWORD_CHANGED);
          if (isAwaited()) onClose();
        },
        failed: (error) => complain(describePasswordFailure(error)),
        unknown: (say) => complain(say('your password was changed')),
      });
    },
  });
  // Validated on each render, separately from form.errors, so the button and the messages of
  // filled fields follow every keystroke. With an empty current password, for example,
  // problems.currentPassword is set and the button stays disabled.
  const problems = ChangePasswordSchema.validate(form.values);
  const isValid = !problems.currentPassword && !problems.newPassword;
  // A filled field shows its error while the user types; an empty one shows it after losing the focus.
  const judge = (name: keyof PasswordChange) => ({
    ...form.field(name),
    error: form.values[name] === '' ? form.errors[name] : problems[name],
  });

  return (
    <View role="form" style={styles.form}>
      {failure !== '' && (
        <Typography accessibilityLiveRegion="polite" variant="body2" color={colors.statusErrorMessage}>
          {failure}
        </Typography>
      )}
      <CredentialAutofillAnchor username={address} />
      <Input
        {...judge('currentPassword')}
        isPassword
        isBottomSheet
        label="Current password"
        placeholder="Type your password..."
        autoCapitalize="none"
        autoComplete="current-password"
        blurOnSubmit={false}
        returnKeyType="next"
        onSubmitEditing={() => newPasswordField.current?.focus()}
      />
      <Input
        {...NEW_PASSWORD_FIELD}
        {...judge('newPassword')}
        ref={newPasswordField}
        isBottomSheet
        label="New password"
        placeholder="Type new password..."
        returnKeyType="go"
        onSubmitEditing={() => void form.submit()}
      />
      <Button
        title="Change password"
        fullWidth
        disabled={!isValid}
        loading={form.isPending}
        onPress={() => void form.submit()}
      />
      {onForgotPassword && (
        <Button title="Forgot password?" variant="secondary" fullWidth onPress={onForgotPassword} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: 12 },
});
