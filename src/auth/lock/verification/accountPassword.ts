import { logSeedDecryptFailure, probeSeedDecryption } from '@/accounts/seedProbe';

/** True if the password opens the account's encrypted seed phrase. */
export function isAccountPassword(phrases: string | null, password: string): boolean {
  const reason = probeSeedDecryption(phrases, password);
  if (reason === 'ok') return true;
  if (reason !== 'no-phrases') {
    const step = reason === 'derive-failed' ? 'derive key' : 'decrypt seed phrase';
    logSeedDecryptFailure(`VerifyPassword: ${step}`, { phrases, password });
  }
  return false;
}
