import { useEffect, useRef } from 'react';
import type { View } from 'react-native';
import { moveFocus } from '@/platform/keyboardFocus';
import { Button } from '@/ui/controls';
import type { SignInMethod } from '../../secondFactor';
import { type Option, OptionList } from '../../wizard/OptionList';
import { StepPage } from '../../wizard/StepPage';
import { WELCOME_TITLE } from './welcome';

const OPTIONS: Record<SignInMethod, Option<SignInMethod>> = {
  code: {
    key: 'code',
    title: 'Code from Authenticator',
    description: 'Use the authenticator app that you used to enable 2FA',
    icon: 'passcode',
  },
  backup_code: {
    key: 'backup_code',
    title: 'Backup code',
    description: 'One-time code saved when a security key was added',
    icon: 'lock',
  },
  phrase: {
    key: 'phrase',
    title: 'Seed phrase',
    description: 'Enter the seed phrase you received during registration',
    icon: 'shield',
  },
};

const SUBTITLE = 'Choose authentication method';

interface MethodStepProps {
  methods: readonly SignInMethod[];
  selectedMethod: SignInMethod;
  onMethodSelect: (method: SignInMethod) => void;
  onSubmit: () => void;
}

export function MethodStep({ methods, selectedMethod, onMethodSelect, onSubmit }: MethodStepProps) {
  const continueButton = useRef<View>(null);
  // The first method is selected already, so a user with a keyboard can go on by pressing Enter.
  useEffect(() => moveFocus(continueButton.current), []);
  return (
    <StepPage
      title={WELCOME_TITLE}
      subtitle={SUBTITLE}
      footer={<Button ref={continueButton} title="Continue" fullWidth onPress={onSubmit} />}
    >
      <OptionList
        label={SUBTITLE}
        options={methods.map((method) => OPTIONS[method])}
        selected={selectedMethod}
        onSelect={onMethodSelect}
      />
    </StepPage>
  );
}
