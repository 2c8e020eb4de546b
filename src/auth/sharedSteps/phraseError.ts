import { isSeedPhrase } from '@/accounts/keys';
import { RECOVERY_FORM_ERRORS } from '@/accounts/loginIdentity';

/** What is wrong with a typed seed phrase. White space around it doesn't count. */
export function getPhraseError(text: string): string | undefined {
  const phrase = text.trim();
  if (phrase === '') return 'Please enter a seed phrase';
  return isSeedPhrase(phrase) ? undefined : RECOVERY_FORM_ERRORS.invalidSeedPhrase;
}
