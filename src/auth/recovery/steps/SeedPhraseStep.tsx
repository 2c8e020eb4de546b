import { TypedPhraseStep } from '../../sharedSteps/TypedPhraseStep';

interface SeedPhraseStepProps {
  phrase: string;
  /** The service refused the phrase. */
  error?: string;
  onPhraseChange: (phrase: string) => void;
  onSubmit: () => void;
}

/** Asks for the account's present phrase. */
export function SeedPhraseStep(props: SeedPhraseStepProps) {
  return (
    <TypedPhraseStep {...props} title="Account Recovery" placeholder="Start typing..." submitTitle="Submit" />
  );
}
