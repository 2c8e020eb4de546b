import { Button } from '@/ui/controls';
import { TypedPhraseStep } from '../../sharedSteps/TypedPhraseStep';
import { WELCOME_TITLE } from './welcome';

interface SeedPhraseStepProps {
  error?: string;
  isLoading: boolean;
  onEdit: () => void;
  onSubmit: (phrase: string) => void;
  onBack: () => void;
}

export function SeedPhraseStep({ error, isLoading, onEdit, onSubmit, onBack }: SeedPhraseStepProps) {
  return (
    <TypedPhraseStep
      title={WELCOME_TITLE}
      placeholder="orbit lemon candle shadow maple ticket velvet harbor puzzle random timber quieter"
      error={error}
      onPhraseChange={onEdit}
      submitTitle="Sign in"
      isLoading={isLoading}
      onSubmit={onSubmit}
    >
      <Button title="Back" variant="secondary" fullWidth onPress={onBack} />
    </TypedPhraseStep>
  );
}
