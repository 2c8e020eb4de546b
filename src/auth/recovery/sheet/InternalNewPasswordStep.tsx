/*
 * Shows the fields for a new password, whose state and checks live in `useNewPassword`, and passes
 * an accepted password to the parent.
 */
import { StyleSheet, View } from 'react-native';
import { Button } from '@/ui/controls';
import { NewPasswordFields, useNewPassword } from '../NewPasswordFields';

interface InternalNewPasswordStepProps {
  username: string;
  isLoading: boolean;
  onSubmit: (password: string) => void;
}

export function InternalNewPasswordStep({ username, isLoading, onSubmit }: InternalNewPasswordStepProps) {
  // The test sits in the form's callback, so that any submission through the form is ignored while
  // a request runs.
  const form = useNewPassword({ onSubmit: (password) => !isLoading && onSubmit(password) });
  return (
    <View role="form" style={styles.form}>
      <NewPasswordFields username={username} form={form} isBottomSheet />
      <Button title="Set password" fullWidth loading={isLoading} onPress={form.submit} />
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: 10 } });
