import { isSeedPhrase } from '@/accounts/keys';
import { RECOVERY_FORM_ERRORS } from '@/accounts/loginIdentity';

/** The error for a typed seed phrase; undefined for a valid one. White space around it is ignored. */
export function getPhraseError(text: string): string | undefined {
  const phrase = text.trim();
  if (phrase === '') return 'Please enter a seed phrase';
  return isSeedPhrase(phrase) ? undefined : RECOVERY_FORM_ERRORS.invalidSeedPhrase;
}
