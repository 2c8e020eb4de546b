/*
 * Keeps both password entries in a form of its own and hands them to the caller only when a submit
 * passes the checks. The Continue button and the keyboard's key on the second field run the same
 * submit, while the key on the first field only moves the focus. The tip is a sheet that this step
 * opens through a ref.
 */
import { useRef } from 'react';
import { Keyboard, StyleSheet, type TextInput, View } from 'react-native';
import { getCredentialName } from '@/accounts/loginIdentity';
import { Button, Touchable } from '@/ui/controls';
import { useForm } from '@/ui/forms';
import { Glyph } from '@/ui/icons';
import { CredentialAutofillAnchor, Input } from '@/ui/inputs';
import type { BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { StepPage } from '../wizard/StepPage';
import { NEW_PASSWORD_FIELD } from './newPasswordField';
import { getConfirmationError, getPasswordError } from './newPasswordRules';
import { PasswordTip } from './PasswordTip';

/** Rules for the platform's password generator. */
const GENERATOR_RULES = 'minlength: 8; required: upper; required: lower; required: digit; required: special;';

interface PasswordStepProps {
  /**
   * This and confirmPassword give the form its initial values, so that a caller who kept them can
   * show them again.
   */
  password?: string;
  confirmPassword?: string;
  onPasswordChange: (password: string) => void;
  onConfirmPasswordChange: (confirmation: string) => void;
  /**
   * Runs after both change callbacks, so the caller has been given the values before it moves on.
   */
  onNext: () => void;
  username?: string;
}

/** Asks for the password of a new account, twice. */
export function PasswordStep({
  password: initialPassword = '',
  confirmPassword: initialConfirmation = '',
  onPasswordChange,
  onConfirmPasswordChange,
  onNext,
  username = '',
}: PasswordStepProps) {
  const { colors } = useTheme();
  const confirmField = useRef<TextInput>(null);
  const tip = useRef<BottomSheetHandle>(null);
  const { field, submit } = useForm({
    initial: { password: initialPassword, confirmation: initialConfirmation },
    // The confirmation is checked against the password, so its check needs both values. "Abcdefg1
    // " and "Abcdefg1" count as equal, because the comparison trims them.
    check: ({ password, confirmation }) => ({
      password: getPasswordError(password),
      confirmation: getConfirmationError(password, confirmation),
    }),
    checksOnBlur: true,
    // The values go out as typed, with any spaces at the ends. Trimming is left to whoever uses
    // them.
    onSubmit: ({ password, confirmation }) => {
      onPasswordChange(password);
      onConfirmPasswordChange(confirmation);
      onNext();
    },
  });
  // The keyboard is dismissed first, to leave the lower part of the screen to the sheet. Before
  // the sheet is mounted the ref is empty and nothing is presented.
  const showTip = () => {
    Keyboard.dismiss();
    void tip.current?.present();
  };

  return (
    <StepPage
      title="Create a strong password"
      subtitle="Use a mix of letters, numbers and symbols"
      footer={<Button title="Continue" fullWidth onPress={submit} />}
    >
      <CredentialAutofillAnchor username={getCredentialName(username)} />
      <View style={styles.fields}>
        <Input
          {...NEW_PASSWORD_FIELD}
          {...field('password')}
          label="Password"
          labelRightElement={
            <Touchable accessibilityLabel="Password tip" hitSlop={8} onPress={showTip} style={styles.info}>
              <Glyph name="info-circle" size={18} color={colors.iconSecondary} />
            </Touchable>
          }
          autoFocus
          onSubmitEditing={() => confirmField.current?.focus()}
          passwordRules={GENERATOR_RULES}
          returnKeyType="next"
        />
        <Input
          {...NEW_PASSWORD_FIELD}
          {...field('confirmation')}
          ref={confirmField}
          label="Confirm"
          onSubmitEditing={submit}
          returnKeyType="go"
        />
      </View>
      <PasswordTip ref={tip} />
    </StepPage>
  );
}

const styles = StyleSheet.create({ fields: { gap: 10 }, info: { width: 18, height: 18 } });
