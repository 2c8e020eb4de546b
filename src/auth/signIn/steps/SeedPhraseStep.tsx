import { useEffect, useRef, useState } from 'react';
import { isSeedPhrase } from '@/accounts/keys';
import { RECOVERY_FORM_ERRORS } from '@/accounts/loginIdentity';
import { Button } from '@/ui/controls';
import { SeedPhraseInput } from '@/ui/inputs';
import { StepPage } from '../../frame/StepPage';
import { WELCOME_TITLE } from './welcome';

/** The field's lower lines and the words that it offers. */
const ROOM_BELOW_CARET = 130;
/** Lets the spinner show before the check, which holds up the screen. */
const CHECK_DELAY_MS = 100;

interface SeedPhraseStepProps {
  error?: string;
  isLoading: boolean;
  onEdit: () => void;
  onSubmit: (phrase: string) => void;
  onBack: () => void;
}

export function SeedPhraseStep({ error, isLoading, onEdit, onSubmit, onBack }: SeedPhraseStepProps) {
  const [text, setText] = useState('');
  const [message, setMessage] = useState('');
  const [isChecking, setIsChecking] = useState(false);
  const check = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(check.current), []);

  const submit = () => {
    const phrase = text.trim();
    if (phrase === '') return setMessage('Please enter a seed phrase');
    setMessage('');
    setIsChecking(true);
    check.current = setTimeout(() => {
      setIsChecking(false);
      if (isSeedPhrase(phrase)) onSubmit(phrase);
      else setMessage(RECOVERY_FORM_ERRORS.invalidSeedPhrase);
    }, CHECK_DELAY_MS);
  };

  return (
    <StepPage
      title={WELCOME_TITLE}
      subtitle="Enter your Seed Phrase that you got during registration your Vorlix Mail account"
      roomBelowCaret={ROOM_BELOW_CARET}
      footer={
        <>
          <Button title="Sign in" fullWidth loading={isLoading || isChecking} onPress={submit} />
          <Button title="Back" variant="secondary" fullWidth onPress={onBack} />
        </>
      }
    >
      <SeedPhraseInput
        label="Your Seed Phrase"
        placeholder="orbit lemon candle shadow maple ticket velvet harbor puzzle random timber quieter"
        value={text}
        onChangeText={(phrase) => {
          setText(phrase);
          setMessage('');
          onEdit();
        }}
        error={message || error}
        autoFocus
      />
    </StepPage>
  );
}
