/*
 * Asks for the code mailed to the recovery address and offers the phrase as another way. The entry
 * and checking of the code are left to `MailedCodePage`; this step adds the texts and the second
 * button.
 */
import { Button } from '@/ui/controls';
import { Typography } from '@/ui/typography';
import { MailedCodePage, type MailedCodePageProps } from '../../recoveryEmail/MailedCodePage';
import { StepText } from '../../wizard/StepPage';

interface EmailCodeStepProps extends MailedCodePageProps {
  /** The recovery address; known only if the account is signed in and on screen. */
  email?: string;
  /**
   * Out of reach while a code is being verified, since the button is disabled then.
   */
  onUseSeedPhrase: () => void;
}

/**
 * The remaining props go to the page unchanged, ahead of title and subtitle, which therefore can't
 * be overridden by them. Without `email` the text speaks of "your recovery email".
 */
export function EmailCodeStep({ email, onUseSeedPhrase, ...page }: EmailCodeStepProps) {
  return (
    <MailedCodePage
      {...page}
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
    >
      <Button
        title="Use seed phrase instead"
        variant="secondary"
        fullWidth
        disabled={page.isVerifying}
        onPress={onUseSeedPhrase}
      />
    </MailedCodePage>
  );
}
