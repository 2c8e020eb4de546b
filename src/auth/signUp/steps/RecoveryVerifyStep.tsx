/*
 * Fits the shared page for mailed codes to the recovery address: it supplies the texts and two
 * extra buttons, while the code field's props pass through untouched. Both buttons are disabled
 * during a check, so the address can't be changed or skipped under a running request.
 */
import { StyleSheet, View } from 'react-native';
import { Button } from '@/ui/controls';
import { Typography } from '@/ui/typography';
import { MailedCodePage, type MailedCodePageProps } from '../../recoveryEmail/MailedCodePage';
import { StepText } from '../../wizard/StepPage';

interface RecoveryVerifyStepProps extends MailedCodePageProps {
  /** The address that the code was mailed to. */
  email: string;
  onChangeEmail: () => void;
  onSkip: () => void;
}

export function RecoveryVerifyStep({ email, onChangeEmail, onSkip, ...page }: RecoveryVerifyStepProps) {
  // Read from `page` and not taken out in the parameter list, because `MailedCodePage` needs it
  // too. The spread comes before `title` and `subtitle`, so the texts here win.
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
      {/* Side by side, so that the code stays visible above the keyboard of a small phone. */}
      <View style={styles.ways}>
        <Button
          title="Change recovery email"
          variant="secondary"
          disabled={isVerifying}
          onPress={onChangeEmail}
          style={styles.change}
        />
        <Button title="Skip" variant="text" disabled={isVerifying} onPress={onSkip} />
      </View>
    </MailedCodePage>
  );
}

const styles = StyleSheet.create({ ways: { flexDirection: 'row', gap: 8 }, change: { flexGrow: 1 } });
