import { useState } from 'react';
import { getCredentialName } from '@/accounts/loginIdentity';
import { Button } from '@/ui/controls';
import { CredentialAutofillAnchor, Input } from '@/ui/inputs';
import { StepPage } from '../../wizard/StepPage';
import { DOUBLE_TAP_MS } from '../../wizard/useNewButtons';
import { WELCOME_TITLE } from './welcome';

interface PasswordStepProps {
  username: string;
  password: string;
  error?: string;
  isLoading: boolean;
  onOtherAccount: (username: string) => void;
  onPasswordChange: (password: string) => void;
  onSubmit: () => void;
  onForgotPassword: () => void;
}

export function PasswordStep({
  username,
  password,
  error,
  isLoading,
  onOtherAccount,
  onPasswordChange,
  onSubmit,
  onForgotPassword,
}: PasswordStepProps) {
  const [arrivedAt] = useState(() => Date.now());
  const [typedUsername] = useState(username);
  const account = getCredentialName(username);
  /** Ignores the second of two quick Enter presses: the user meant both for the step before. */
  const submitByKey = () => {
    if (password !== '' || Date.now() - arrivedAt > DOUBLE_TAP_MS) onSubmit();
  };
  return (
    <StepPage
      title={WELCOME_TITLE}
      subtitle={username === typedUsername ? 'Please confirm it is you' : `Please confirm you are ${account}`}
      footer={
        <>
          <Button title="Sign in" fullWidth loading={isLoading} onPress={onSubmit} />
          <Button title="Forgot password?" variant="secondary" fullWidth onPress={onForgotPassword} />
        </>
      }
    >
      <CredentialAutofillAnchor onOtherAccount={onOtherAccount} username={account} />
      <Input
        label="Your password"
        placeholder="Enter your password"
        value={password}
        onChangeText={onPasswordChange}
        error={error}
        isPassword
        autoCapitalize="none"
        autoComplete="current-password"
        autoFocus
        blurOnSubmit={false}
        disableFullscreenUI
        importantForAutofill="yes"
        onSubmitEditing={submitByKey}
        returnKeyType="go"
        spellCheck={false}
        textContentType="password"
      />
    </StepPage>
  );
}
