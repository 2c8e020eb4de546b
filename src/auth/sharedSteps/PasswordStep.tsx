import { useRef, useState } from 'react';
import { Keyboard, StyleSheet, type TextInput, View } from 'react-native';
import { getCredentialName } from '@/accounts/loginIdentity';
import { Button, Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { CredentialAutofillAnchor, Input } from '@/ui/inputs';
import type { BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { StepPage } from '../frame/StepPage';
import { NEW_PASSWORD_FIELD } from './newPasswordField';
import { getConfirmationError, getPasswordError } from './newPasswordRules';
import { PasswordTip } from './PasswordTip';

/** For the platform's own password generator. */
const GENERATOR_RULES = 'minlength: 8; required: upper; required: lower; required: digit; required: special;';

interface PasswordStepProps {
  password?: string;
  confirmPassword?: string;
  onPasswordChange: (password: string) => void;
  onConfirmPasswordChange: (confirmation: string) => void;
  onNext: () => void;
  username?: string;
}

/** The choice of a new account password. */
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
  const [password, setPassword] = useState(initialPassword);
  const [confirmation, setConfirmation] = useState(initialConfirmation);
  const [passwordError, setPasswordError] = useState<string>();
  const [confirmationError, setConfirmationError] = useState<string>();

  const checkPassword = () => {
    const error = getPasswordError(password);
    setPasswordError(error);
    return error === undefined;
  };
  const checkConfirmation = () => {
    const error = getConfirmationError(password, confirmation);
    setConfirmationError(error);
    return error === undefined;
  };
  const submit = () => {
    const verdicts = [checkPassword(), checkConfirmation()];
    if (verdicts.includes(false)) return;
    onPasswordChange(password);
    onConfirmPasswordChange(confirmation);
    onNext();
  };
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
          label="Password"
          labelRightElement={
            <Touchable accessibilityLabel="Password tip" hitSlop={8} onPress={showTip} style={styles.info}>
              <Glyph name="info-circle" size={18} color={colors.iconSecondary} />
            </Touchable>
          }
          value={password}
          onChangeText={setPassword}
          onBlur={checkPassword}
          error={passwordError}
          autoFocus
          onSubmitEditing={() => confirmField.current?.focus()}
          passwordRules={GENERATOR_RULES}
          returnKeyType="next"
        />
        <Input
          {...NEW_PASSWORD_FIELD}
          ref={confirmField}
          label="Confirm"
          value={confirmation}
          onChangeText={setConfirmation}
          onBlur={checkConfirmation}
          error={confirmationError}
          onSubmitEditing={submit}
          returnKeyType="go"
        />
      </View>
      <PasswordTip ref={tip} />
    </StepPage>
  );
}

const styles = StyleSheet.create({ fields: { gap: 10 }, info: { width: 18, height: 18 } });
