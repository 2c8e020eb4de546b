import { Button } from '@/ui/controls';
import { Typography } from '@/ui/typography';
import { StepPage, StepText } from '../../frame/StepPage';
import { RecoveryCodeField } from '../../recoveryEmail/RecoveryCodeField';
import { getResendTitle } from '../../recoveryEmail/resendCooldown';

interface RecoveryVerifyStepProps {
  /** Where the code went. */
  email: string;
  code: string;
  errorMessage?: string;
  frozenSecondsLeft: number;
  isVerifying: boolean;
  isResending: boolean;
  resendSecondsLeft: number;
  onCodeChange: (code: string) => void;
  onCodeComplete: (code: string) => void;
  onResend: () => void;
  onChangeEmail: () => void;
  onSkip: () => void;
}

export function RecoveryVerifyStep({
  email,
  isResending,
  resendSecondsLeft,
  onResend,
  onChangeEmail,
  onSkip,
  ...field
}: RecoveryVerifyStepProps) {
  const { isVerifying } = field;
  return (
    <StepPage
      title="Verify recovery email"
      subtitle={
        <StepText>
          Enter the code we sent to{' '}
          <Typography variant="description" weight="600">
            {email}
          </Typography>
          . If you don't see the email, check your spam folder.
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
            title="Change recovery email"
            variant="secondary"
            fullWidth
            disabled={isVerifying}
            onPress={onChangeEmail}
          />
          <Button title="Skip" variant="text" fullWidth disabled={isVerifying} onPress={onSkip} />
        </>
      }
    >
      <RecoveryCodeField {...field} />
    </StepPage>
  );
}
