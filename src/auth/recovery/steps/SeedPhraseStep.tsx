import { useState } from 'react';
import { Button } from '@/ui/controls';
import { SeedPhraseInput } from '@/ui/inputs';
import { StepPage } from '../../frame/StepPage';
import { getPhraseError } from '../../sharedSteps/phraseError';

/** The field's lower lines and the words that it offers. */
const ROOM_BELOW_CARET = 130;

interface SeedPhraseStepProps {
  phrase: string;
  /** Of the service, which knows another phrase. */
  error?: string;
  onPhraseChange: (phrase: string) => void;
  onSubmit: () => void;
}

/** The phrase that the account has. */
export function SeedPhraseStep({ phrase, error, onPhraseChange, onSubmit }: SeedPhraseStepProps) {
  const [ownError, setOwnError] = useState<string>();
  const submit = () => {
    const refusal = getPhraseError(phrase);
    setOwnError(refusal);
    if (refusal === undefined) onSubmit();
  };
  return (
    <StepPage
      title="Account Recovery"
      subtitle="Enter your Seed Phrase that you got during registration your Vorlix Mail account"
      roomBelowCaret={ROOM_BELOW_CARET}
      footer={<Button title="Submit" fullWidth onPress={submit} />}
    >
      <SeedPhraseInput
        label="Your Seed Phrase"
        placeholder="Start typing..."
        value={phrase}
        onChangeText={(text) => {
          setOwnError(undefined);
          onPhraseChange(text);
        }}
        error={error ?? ownError}
        autoFocus
      />
    </StepPage>
  );
}
