import { type ReactNode, useState } from 'react';
import { Button } from '@/ui/controls';
import { SeedPhraseInput, type SeedPhraseInputProps } from '@/ui/inputs';
import { StepPage, type StepPageProps } from '../wizard/StepPage';
import { getPhraseError } from './phraseError';

export const ASK_FOR_PHRASE =
  'Enter your Seed Phrase that you got during registration your Vorlix Mail account';

/** Keeps the field's lower lines and the suggested words above the keyboard. */
const ROOM_BELOW_CARET = 130;

interface TypedPhraseStepProps
  extends Pick<StepPageProps, 'title' | 'subtitle' | 'isCompact'>,
    Pick<SeedPhraseInputProps, 'placeholder' | 'onFocus' | 'onBlur'> {
  /** The text that the field begins with. */
  phrase?: string;
  /** The service refused the phrase. The caller removes the error when the user changes the text. */
  error?: string;
  onPhraseChange?: (phrase: string) => void;
  submitTitle: string;
  isLoading?: boolean;
  /** Called with a valid, trimmed phrase. */
  onSubmit: (phrase: string) => void;
  /** Further buttons below the main one. */
  children?: ReactNode;
}

/** Asks for a seed phrase that the user already has. */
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
