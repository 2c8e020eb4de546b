import { hashSHA256 } from '@/accounts/keys';
import { storage } from '@/platform/storage';
import { makeSeedPhrase } from '../credentials/walletCredentials';

export interface MemberPhrase {
  words: string;
  /** The member has seen other words before the application ended. Those open nothing. */
  isReplacement: boolean;
}

/** The phrases of members whose accounts aren't activated yet, by address. They never leave the memory. */
const shown = new Map<string, MemberPhrase>();

const normalize = (address: string) => address.trim().toLowerCase();
/** Hashed, because the account isn't on this device and may never be. */
const getMark = (member: string) => `member-phrase-shown:${hashSHA256(member)}`;

/**
 * Writing the words down may take longer than the one-time sign-in is valid, so a member who signs in again gets the
 * same ones. Null if none can be made.
 */
export function getMemberPhrase(address: string): MemberPhrase | null {
  const member = normalize(address);
  const known = shown.get(member);
  if (known) return known;
  const words = makeSeedPhrase();
  if (words === null) return null;
  const phrase = { words, isReplacement: storage.getBoolean(getMark(member)) === true };
  // Without an address nobody knows whose words these are.
  if (member === '') return phrase;
  shown.set(member, phrase);
  try {
    storage.set(getMark(member), true);
  } catch (error) {
    console.error('[Auth] It could not be noted that a phrase was shown:', error);
  }
  return phrase;
}

/** Call it when the account is activated. */
export function forgetMemberPhrase(address: string): void {
  const member = normalize(address);
  shown.delete(member);
  storage.remove(getMark(member));
}
