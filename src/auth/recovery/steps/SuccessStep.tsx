/*
 * Ends the recovery wizard with a confirmation and one button. The step itself navigates nowhere;
 * leaving is up to `onSignIn`.
 */
import { Button } from '@/ui/controls';
import { EndPage } from '../../wizard/EndPage';
import { AccountRestored } from '../AccountRestored';

interface SuccessStepProps {
  description?: string;
  onSignIn: () => void;
}

export function SuccessStep({ description, onSignIn }: SuccessStepProps) {
  return (
    <EndPage footer={<Button title="Sign in now!" fullWidth onPress={onSignIn} />}>
      <AccountRestored titleVariant="title" description={description} />
    </EndPage>
  );
}
