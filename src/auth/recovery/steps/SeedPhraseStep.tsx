import { TypedPhraseStep } from '../../sharedSteps/TypedPhraseStep';

interface SeedPhraseStepProps {
  phrase: string;
  /** Of the service, which knows another phrase. */
  error?: string;
  onPhraseChange: (phrase: string) => void;
  onSubmit: () => void;
}

/** The phrase that the account has. */
export function SeedPhraseStep(props: SeedPhraseStepProps) {
  return (
    <TypedPhraseStep {...props} title="Account Recovery" placeholder="Start typing..." submitTitle="Submit" />
  );
}
