/*
 * Lets the user type an existing seed phrase, which goes to `onNext` only when `getPhraseError`
 * has no objection. Focus on the field switches to a compact layout, and losing focus or hiding
 * the keyboard switches back. The parent hears of each change, so it can fold its own parts along
 * with this page.
 */
import { useEffect, useRef, useState } from 'react';
import { Keyboard } from 'react-native';
import { Button } from '@/ui/controls';
import { useStableCallback } from '@/ui/hooks';
import { SeedPhraseInput } from '@/ui/inputs';
import { Typography } from '@/ui/typography';
import { StepPage, StepText } from '../../frame/StepPage';
import { getPhraseError } from '../../sharedSteps/phraseError';

interface OwnSeedPhraseStepProps {
  /** Takes the phrase without white space around it. */
  onNext: (phrase: string) => void;
  onBack: () => void;
  /** Told whether the phrase is being typed, which takes much room. */
  onCompactModeChange?: (isCompact: boolean) => void;
}

export function OwnSeedPhraseStep({ onNext, onBack, onCompactModeChange }: OwnSeedPhraseStepProps) {
  const [phrase, setPhrase] = useState('');
  const [error, setError] = useState('');
  const [isCompact, setCompact] = useState(false);
  // Keeps one identity, so the effects below don't run again when the parent passes a new
  // function.
  const reportCompact = useStableCallback((isNow: boolean) => onCompactModeChange?.(isNow));
  useEffect(() => reportCompact(isCompact), [isCompact, reportCompact]);
  // Separate from the effect above so that it reports only on unmounting. Without it, the parent
  // would stay compact after this step.
  useEffect(() => () => reportCompact(false), [reportCompact]);
  useEffect(() => {
    // The field may keep the focus without its keyboard.
    const subscription = Keyboard.addListener('keyboardDidHide', () => setCompact(false));
    return () => subscription.remove();
  }, []);

  // A ref changes at once, while state would wait for the next render and let a quick second tap
  // call `onNext` twice.
  const isSubmitted = useRef(false);
  const submit = () => {
    if (isSubmitted.current) return;
    const refusal = getPhraseError(phrase);
    if (refusal) return setError(refusal);
    // Set only after the check, so a refused phrase can be corrected and submitted again.
    isSubmitted.current = true;
    onNext(phrase.trim());
  };

  return (
    <StepPage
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
      footer={
        <>
          <Button title="Save & Proceed" fullWidth onPress={submit} />
          <Button title="Generate new Seed Phrase" variant="secondary" fullWidth onPress={onBack} />
        </>
      }
    >
      <SeedPhraseInput
        label="Your Seed Phrase"
        placeholder="orbit lemon candle shadow maple ticket..."
        value={phrase}
        onChangeText={(text) => {
          setPhrase(text);
          // The old error no longer fits the edited text; `submit` checks it afresh.
          setError('');
        }}
        onValidChange={(isValid) => isValid && setError('')}
        error={error}
        autoFocus
        onFocus={() => setCompact(true)}
        onBlur={() => setCompact(false)}
      />
    </StepPage>
  );
}
