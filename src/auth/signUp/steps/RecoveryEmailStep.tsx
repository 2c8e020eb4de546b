/*
 * Shows the optional recovery address and its two ways on, and holds no state: text, error,
 * progress and countdown come from the parent, and each keystroke goes back to it through
 * `onEmailChange`.
 */
import { Button } from '@/ui/controls';
import { Input } from '@/ui/inputs';
import { getCountdownTitle } from '../../recoveryEmail/resendCooldown';
import { StepPage } from '../../wizard/StepPage';

interface RecoveryEmailStepProps {
  email: string;
  error?: string;
  /**
   * Puts Next in its loading state and disables Skip, so that the user can't skip the step while
   * the address is being sent.
   */
  isSubmitting: boolean;
  /** Seconds until the service mails another code. */
  sendSecondsLeft: number;
  onEmailChange: (email: string) => void;
  onSubmit: () => void;
  onSkip: () => void;
}

export function RecoveryEmailStep({
  email,
  error,
  isSubmitting,
  sendSecondsLeft,
  onEmailChange,
  onSubmit,
  onSkip,
}: RecoveryEmailStepProps) {
  // The countdown holds back Next but not Skip: with 30 seconds left Next is disabled and Skip
  // still works; at 0 Next is enabled again.
  return (
    <StepPage
      title="Add recovery email"
      subtitle="Protect your inbox with alternative recovery method"
      footer={
        <>
          <Button
            title={getCountdownTitle('Next', sendSecondsLeft)}
            fullWidth
            disabled={sendSecondsLeft > 0}
            loading={isSubmitting}
            onPress={onSubmit}
          />
          <Button title="Skip" variant="secondary" fullWidth disabled={isSubmitting} onPress={onSkip} />
        </>
      }
    >
      <Input
        label="Recovery email"
        optional
        placeholder="e.g. anna@mail.example"
        value={email}
        error={error}
        onChangeText={onEmailChange}
        autoCapitalize="none"
        autoComplete="email"
        blurOnSubmit={false}
        keyboardType="email-address"
        onSubmitEditing={onSubmit}
        returnKeyType="next"
        textContentType="emailAddress"
      />
    </StepPage>
  );
}
