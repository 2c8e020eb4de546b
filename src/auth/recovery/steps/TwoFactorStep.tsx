/*
 * Asks for the authenticator's code and offers the seed phrase as another way. The code, its error
 * and its callbacks pass straight through to `RecoveryCodeField`.
 */
import { Button } from '@/ui/controls';
import {
  RecoveryCodeField,
  type RecoveryCodeFieldProps,
  ROOM_BELOW_CODE,
} from '../../recoveryEmail/RecoveryCodeField';
import { StepPage } from '../../wizard/StepPage';

/**
 * The label is fixed by this step. A freeze countdown can't be passed in, so the field uses its
 * default of 0 seconds.
 */
interface TwoFactorStepProps extends Omit<RecoveryCodeFieldProps, 'label' | 'frozenSecondsLeft'> {
  onUseSeedPhrase: () => void;
}

export function TwoFactorStep({ onUseSeedPhrase, ...field }: TwoFactorStepProps) {
  return (
    <StepPage
      title="Verify your identity via 2FA"
      subtitle="Enter the 6-digit code from your authenticator app"
      roomBelowCaret={ROOM_BELOW_CODE}
      footer={
        <Button title="Use seed phrase instead" variant="secondary" fullWidth onPress={onUseSeedPhrase} />
      }
    >
      <RecoveryCodeField {...field} label="2FA code from authenticator" />
    </StepPage>
  );
}
