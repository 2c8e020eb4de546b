/*
 * Takes an existing seed phrase and lets the user go on only if it is well formed. The caller owns
 * both the phrase and the error: a refusal goes up through onRefuse and comes back as the error
 * property.
 */
import { isSeedPhrase } from '@/accounts/keys';
import { RECOVERY_FORM_ERRORS } from '@/accounts/loginIdentity';
import { Button } from '@/ui/controls';
import { SeedPhraseInput } from '@/ui/inputs';

interface InternalSeedPhraseStepProps {
  phrase: string;
  error?: string;
  onPhraseChange: (phrase: string) => void;
  onRefuse: (error: string) => void;
  onSubmit: () => void;
}

export function InternalSeedPhraseStep({
  phrase,
  error,
  onPhraseChange,
  onRefuse,
  onSubmit,
}: InternalSeedPhraseStepProps) {
  const submit = () => {
    // Trimmed for the checks only. onSubmit carries no phrase, so the caller still holds the text
    // as typed.
    const text = phrase.trim();
    if (text === '') onRefuse('Please enter a seed phrase');
    else if (isSeedPhrase(text)) onSubmit();
    else onRefuse(RECOVERY_FORM_ERRORS.invalidSeedPhrase);
  };
  return (
    <>
      <SeedPhraseInput
        label="Your Seed Phrase"
        placeholder="Start typing..."
        value={phrase}
        onChangeText={onPhraseChange}
        error={error}
        isBottomSheet
      />
      <Button title="Submit" fullWidth onPress={submit} />
    </>
  );
}
