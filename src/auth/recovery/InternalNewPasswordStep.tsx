/*
 * Asks for a new password twice and hands it to the caller once both fields pass. The texts live
 * in this component and the errors are worked out from them in each render; the judged flags only
 * decide whether an error is shown. Submitting from the keyboard and from the button takes the
 * same path.
 */
import { useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { getCredentialName, normalizeLoginInput } from '@/accounts/loginIdentity';
import { Button } from '@/ui/controls';
import { CredentialAutofillAnchor, Input } from '@/ui/inputs';
import { RecoveryValidationSchema } from '../schemas';
import { NEW_PASSWORD_FIELD } from '../sharedSteps/newPasswordField';

function getPasswordError(password: string): string | undefined {
  // The schema gets the step along with the password, as if it were a whole form. A null result
  // becomes undefined, which stands for no error here.
  return RecoveryValidationSchema.validateField('password', { step: 'password', password }) ?? undefined;
}

function getConfirmError(password: string, confirm: string): string | undefined {
  // This comes first, since two empty fields would otherwise count as a match.
  if (confirm.trim() === '') return 'Confirm password required';
  // Spaces at the ends don't count: "abc " and "abc" match.
  return confirm.trim() === password.trim() ? undefined : "The passwords didn't match.";
}

interface InternalNewPasswordStepProps {
  username: string;
  isLoading: boolean;
  onSubmit: (password: string) => void;
}

export function InternalNewPasswordStep({ username, isLoading, onSubmit }: InternalNewPasswordStepProps) {
  const confirmField = useRef<TextInput>(null);
  const [password, setPassword] = useState('');
  const [confirm, setConfirm] = useState('');
  // A field is judged from its first change on, and both once the form is sent.
  const [judged, setJudged] = useState({ password: false, confirm: false });

  const passwordError = getPasswordError(password);
  const confirmError = getConfirmError(password, confirm);
  const submit = () => {
    setJudged({ password: true, confirm: true });
    // The flags set above take effect in the next render, so the errors themselves are tested
    // here. isLoading stops a second submission from the keyboard. The password is passed on as
    // typed, with any spaces at its ends.
    if (!passwordError && !confirmError && !isLoading) onSubmit(password);
  };

  return (
    <View role="form" style={styles.form}>
      <CredentialAutofillAnchor username={getCredentialName(normalizeLoginInput(username))} />
      <Input
        {...NEW_PASSWORD_FIELD}
        isBottomSheet
        label="Password"
        value={password}
        onChangeText={(text) => {
          setPassword(text);
          setJudged({ ...judged, password: true });
        }}
        error={judged.password ? passwordError : undefined}
        autoFocus
        onSubmitEditing={() => confirmField.current?.focus()}
        returnKeyType="next"
      />
      <Input
        {...NEW_PASSWORD_FIELD}
        isBottomSheet
        ref={confirmField}
        label="Confirm"
        value={confirm}
        onChangeText={(text) => {
          setConfirm(text);
          setJudged({ ...judged, confirm: true });
        }}
        error={judged.confirm ? confirmError : undefined}
        onSubmitEditing={submit}
        returnKeyType="go"
      />
      <Button title="Set password" fullWidth loading={isLoading} onPress={submit} />
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: 10 } });
