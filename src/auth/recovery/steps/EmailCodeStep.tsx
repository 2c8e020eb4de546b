import { Button } from '@/ui/controls';
import { Typography } from '@/ui/typography';
import { StepPage, StepText } from '../../frame/StepPage';
import { RecoveryCodeField } from '../../recoveryEmail/RecoveryCodeField';
import { getResendTitle } from '../../recoveryEmail/resendCooldown';

interface EmailCodeStepProps {
  code: string;
  /** Known only to whoever is signed in to the account. */
  email?: string;
  errorMessage?: string;
  frozenSecondsLeft: number;
  isVerifying: boolean;
  isResending: boolean;
  resendSecondsLeft: number;
  onCodeChange: (code: string) => void;
  onCodeComplete: (code: string) => void;
  onResend: () => void;
  onUseSeedPhrase: () => void;
}

export function EmailCodeStep({
  email,
  isResending,
  resendSecondsLeft,
  onResend,
  onUseSeedPhrase,
  ...field
}: EmailCodeStepProps) {
  const { isVerifying } = field;
  return (
    <StepPage
      title="Verify recovery address"
      subtitle={
        <StepText>
          Enter the code we sent to{' '}
          {email ? (
            <Typography variant="description" weight="600">
              {email}
            </Typography>
          ) : (
            'your recovery email'
          )}
          . If you don’t see the email, check your spam folder.
        </StepText>
      }
      footer={
        <>
          <Button
            title={getResendTitle(resendSecondsLeft)}
            fullWidth
            disabled={resendSecondsLeft > 0 || isVerifying}
            loading={isResending}
            onPress={onResend}
          />
          <Button
            title="Use seed phrase instead"
            variant="secondary"
            fullWidth
            disabled={isVerifying}
            onPress={onUseSeedPhrase}
          />
        </>
      }
    >
      <RecoveryCodeField {...field} />
    </StepPage>
  );
}
