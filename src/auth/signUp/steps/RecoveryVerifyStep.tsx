import { Button } from '@/ui/controls';
import { Typography } from '@/ui/typography';
import { StepText } from '../../frame/StepPage';
import { MailedCodePage, type MailedCodePageProps } from '../../recoveryEmail/MailedCodePage';

interface RecoveryVerifyStepProps extends MailedCodePageProps {
  /** Where the code went. */
  email: string;
  onChangeEmail: () => void;
  onSkip: () => void;
}

export function RecoveryVerifyStep({ email, onChangeEmail, onSkip, ...page }: RecoveryVerifyStepProps) {
  const { isVerifying } = page;
  return (
    <MailedCodePage
      {...page}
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
    >
      <Button
        title="Change recovery email"
        variant="secondary"
        fullWidth
        disabled={isVerifying}
        onPress={onChangeEmail}
      />
      <Button title="Skip" variant="text" fullWidth disabled={isVerifying} onPress={onSkip} />
    </MailedCodePage>
  );
}
