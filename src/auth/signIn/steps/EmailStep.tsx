import { normalizeLoginInput } from '@/accounts/loginIdentity';
import { ADDRESS_KEYBOARD } from '@/platform/keyboardFocus';
import { Button } from '@/ui/controls';
import { EmailInput } from '@/ui/inputs';
import { StepPage } from '../../wizard/StepPage';
import { WELCOME_TITLE } from './welcome';

interface EmailStepProps {
  username: string;
  error?: string;
  onUsernameChange: (username: string) => void;
  onSubmit: () => void;
  onSignUp: () => void;
}

export function EmailStep({ username, error, onUsernameChange, onSubmit, onSignUp }: EmailStepProps) {
  return (
    <StepPage
      title={WELCOME_TITLE}
      subtitle="Enter your email address"
      footer={
        <>
          <Button title="Submit" fullWidth onPress={onSubmit} />
          <Button title="Sign up" variant="secondary" fullWidth onPress={onSignUp} />
        </>
      }
    >
      <EmailInput
        label="Email address"
        placeholder="e.g. anna.morris"
        value={username}
        onChangeText={onUsernameChange}
        rewrite={normalizeLoginInput}
        error={error}
        domain={username.includes('@') ? '' : undefined}
        autoFocus
        blurOnSubmit={false}
        {...ADDRESS_KEYBOARD}
        onSubmitEditing={onSubmit}
        returnKeyType="next"
        spellCheck={false}
      />
    </StepPage>
  );
}
