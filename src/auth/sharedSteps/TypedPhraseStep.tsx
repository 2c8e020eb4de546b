import { type ReactNode, useState } from 'react';
import { Button } from '@/ui/controls';
import { SeedPhraseInput, type SeedPhraseInputProps } from '@/ui/inputs';
import { StepPage, type StepPageProps } from '../frame/StepPage';
import { getPhraseError } from './phraseError';

export const ASK_FOR_PHRASE =
  'Enter your Seed Phrase that you got during registration your Vorlix Mail account';

/** The field's lower lines and the words that it offers. */
const ROOM_BELOW_CARET = 130;

interface TypedPhraseStepProps
  extends Pick<StepPageProps, 'title' | 'subtitle' | 'isCompact'>,
    Pick<SeedPhraseInputProps, 'placeholder' | 'onFocus' | 'onBlur'> {
  /** As it was typed before. */
  phrase?: string;
  /** Of the service, which knows another phrase. Whoever gives it takes it back with the next change. */
  error?: string;
  onPhraseChange?: (phrase: string) => void;
  submitTitle: string;
  isLoading?: boolean;
  /** Takes a valid phrase, without white space around it. */
  onSubmit: (phrase: string) => void;
  /** The other ways on. */
  children?: ReactNode;
}

/** Takes a seed phrase that the user has. */
export function TypedPhraseStep({
  subtitle = ASK_FOR_PHRASE,
  phrase: initialPhrase = '',
  error,
  onPhraseChange,
  placeholder,
  onFocus,
  onBlur,
  submitTitle,
  isLoading,
  onSubmit,
  children,
  ...page
}: TypedPhraseStepProps) {
  const [phrase, setPhrase] = useState(initialPhrase);
  const [ownError, setOwnError] = useState<string>();
  const submit = () => {
    const refusal = getPhraseError(phrase);
    setOwnError(refusal);
    if (refusal === undefined) onSubmit(phrase.trim());
  };
  return (
    <StepPage
      {...page}
      subtitle={subtitle}
      roomBelowCaret={ROOM_BELOW_CARET}
      footer={
        <>
          <Button title={submitTitle} fullWidth loading={isLoading} onPress={submit} />
          {children}
        </>
      }
    >
      <SeedPhraseInput
        label="Your Seed Phrase"
        placeholder={placeholder}
        value={phrase}
        onChangeText={(text) => {
          setPhrase(text);
          setOwnError(undefined);
          onPhraseChange?.(text);
        }}
        error={error ?? ownError}
        autoFocus
        onFocus={onFocus}
        onBlur={onBlur}
      />
    </StepPage>
  );
}
