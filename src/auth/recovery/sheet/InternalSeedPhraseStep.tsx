/*
 * Takes the account's phrase and checks it before the parent goes on. Both the text and the error
 * belong to the parent, so a refusal travels up through `onRefuse` and comes back as `error`.
 */
import { Button } from '@/ui/controls';
import { SeedPhraseInput } from '@/ui/inputs';
import { getPhraseError } from '../../sharedSteps/phraseError';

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
    // An empty result means that the phrase may be submitted.
    const refusal = getPhraseError(phrase);
    if (refusal) onRefuse(refusal);
    else onSubmit();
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
