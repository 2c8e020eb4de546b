/*
 * Splits a form for a new password into a hook with the state and a component with the two fields.
 * useNewPassword returns value, error and change handler for each field, which NewPasswordFields
 * spreads into its inputs. No button is drawn here: a caller that wants one connects it to the
 * submit function of the same form object, which the keyboard uses too.
 */
import { useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { getCredentialName, normalizeLoginInput } from '@/accounts/loginIdentity';
import { CredentialAutofillAnchor, Input } from '@/ui/inputs';
import { RecoveryValidationSchema } from '../schemas';
import { NEW_PASSWORD_FIELD } from '../sharedSteps/newPasswordField';

function getPasswordError(password: string): string | undefined {
  return RecoveryValidationSchema.validateField('password', { step: 'password', password }) ?? undefined;
}

function getConfirmError(password: string, confirm: string): string | undefined {
  if (confirm.trim() === '') return 'Confirm password required';
  // Both sides are trimmed, so a space at the end of one field is no mismatch.
  return confirm.trim() === password.trim() ? undefined : "The passwords didn't match.";
}

interface NewPasswordOptions {
  /** An additional check for a password that follows the rules. Returns the error. */
  validatePassword?: (password: string) => string | undefined;
  onSubmit: (password: string) => void;
}

/** A new password, typed twice. A field shows errors from its first change on, and both do after the form is sent. */
export function useNewPassword({ validatePassword, onSubmit }: NewPasswordOptions) {
  const [password, setPassword] = useState('');
  const [confirm, setConfirm] = useState('');
  const [judged, setJudged] = useState({ password: false, confirm: false });
  // The error from validatePassword. It is kept apart from passwordError, which follows from the
  // text alone, and is shown in its place.
  const [refusal, setRefusal] = useState<string>();

  const passwordError = getPasswordError(password);
  const confirmError = getConfirmError(password, confirm);
  return {
    password: {
      value: password,
      error: refusal ?? (judged.password ? passwordError : undefined),
      onChangeText: (text: string) => {
        setPassword(text);
        // The refusal was about the former text. Changing the confirmation leaves it in place,
        // since the password is still the refused one.
        setRefusal(undefined);
        setJudged({ ...judged, password: true });
      },
    },
    confirm: {
      value: confirm,
      error: judged.confirm ? confirmError : undefined,
      onChangeText: (text: string) => {
        setConfirm(text);
        setJudged({ ...judged, confirm: true });
      },
    },
    submit: () => {
      setJudged({ password: true, confirm: true });
      // The errors belong to the last render. The judged flags set above make them visible in the
      // next one.
      if (passwordError || confirmError) return;
      // Called only for a password that passed the rules and was confirmed. Without this option
      // the result is undefined, which counts as accepted.
      const found = validatePassword?.(password);
      setRefusal(found);
      // Passes the password as typed; trimming is left to the receiver.
      if (found === undefined) onSubmit(password);
    },
  };
}

interface NewPasswordFieldsProps {
  /** The account's user name, for password managers. */
  username: string;
  /**
   * The whole result of useNewPassword. The caller runs the hook, so that it can reach submit as
   * well.
   */
  form: ReturnType<typeof useNewPassword>;
  isBottomSheet?: boolean;
}

export function NewPasswordFields({ username, form, isBottomSheet }: NewPasswordFieldsProps) {
  const confirmField = useRef<TextInput>(null);
  return (
    <View style={styles.fields}>
      <CredentialAutofillAnchor username={getCredentialName(normalizeLoginInput(username))} />
      <Input
        {...NEW_PASSWORD_FIELD}
        {...form.password}
        isBottomSheet={isBottomSheet}
        label="Password"
        autoFocus
        onSubmitEditing={() => confirmField.current?.focus()}
        returnKeyType="next"
      />
      <Input
        {...NEW_PASSWORD_FIELD}
        {...form.confirm}
        isBottomSheet={isBottomSheet}
        ref={confirmField}
        label="Confirm"
        onSubmitEditing={form.submit}
        returnKeyType="go"
      />
    </View>
  );
}

const styles = StyleSheet.create({ fields: { gap: 10 } });
