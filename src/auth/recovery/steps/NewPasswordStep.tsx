/*
 * Connects the form of `useNewPassword` to a wizard page. The fields and the footer button share
 * one `form` object, so the button submits what the fields hold. `validatePassword` and `onSubmit`
 * go to the hook, not to the button, which calls nothing but `form.submit`.
 */
import { Button } from '@/ui/controls';
import { StepPage } from '../../wizard/StepPage';
import { NewPasswordFields, useNewPassword } from '../NewPasswordFields';

interface NewPasswordStepProps {
  username: string;
  isLoading?: boolean;
  /** An additional check for a password that follows the rules. Returns the error. */
  validatePassword: (password: string) => string | undefined;
  onSubmit: (password: string) => void;
}

export function NewPasswordStep({
  username,
  isLoading = false,
  validatePassword,
  onSubmit,
}: NewPasswordStepProps) {
  const form = useNewPassword({ validatePassword, onSubmit });
  return (
    <StepPage
      title="Create a new password"
      subtitle="Use a mix of letters, numbers and symbols"
      footer={<Button title="Set password" fullWidth loading={isLoading} onPress={form.submit} />}
    >
      <NewPasswordFields username={username} form={form} />
    </StepPage>
  );
}
