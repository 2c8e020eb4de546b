import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import { Button } from '@/ui/controls';
import { useStableCallback } from '@/ui/hooks';
import { Typography } from '@/ui/typography';
import { StepText } from '../wizard/StepPage';
import { TypedPhraseStep } from './TypedPhraseStep';

interface OwnSeedPhraseStepProps {
  /** Called with the trimmed phrase. */
  onNext: (phrase: string) => void;
  onBack: () => void;
  /** Called with true while the user types the phrase, so that the page can make room for it. */
  onCompactModeChange?: (isCompact: boolean) => void;
}

export function OwnSeedPhraseStep({ onNext, onBack, onCompactModeChange }: OwnSeedPhraseStepProps) {
  const [isCompact, setCompact] = useState(false);
  const reportCompact = useStableCallback((isNow: boolean) => onCompactModeChange?.(isNow));
  useEffect(() => reportCompact(isCompact), [isCompact, reportCompact]);
  useEffect(() => () => reportCompact(false), [reportCompact]);
  useEffect(() => {
    // Android's back button hides the keyboard, but the field keeps the focus and reports no blur.
    const subscription = Keyboard.addListener('keyboardDidHide', () => setCompact(false));
    return () => subscription.remove();
  }, []);

  return (
    <TypedPhraseStep
      title="Enter your own Seed Phrase"
      subtitle={
        <StepText>
          Please enter an existing seed phrase only if you are{' '}
          <Typography variant="description" weight="600">
            confident in how it works.
          </Typography>{' '}
          Entering a random phrase could lead to account issues. If you're uncertain, we recommend using the
          seed phrase we've generated for you to ensure a smooth experience.
        </StepText>
      }
      isCompact={isCompact}
      placeholder="orbit lemon candle shadow maple ticket..."
      onFocus={() => setCompact(true)}
      onBlur={() => setCompact(false)}
      submitTitle="Save & Proceed"
      onSubmit={onNext}
    >
      <Button title="Generate new Seed Phrase" variant="secondary" fullWidth onPress={onBack} />
    </TypedPhraseStep>
  );
}
