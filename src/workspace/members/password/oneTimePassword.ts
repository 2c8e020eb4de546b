import { hashSHA256 } from '@/accounts/keys';
import { randomBytes } from '@/platform/random';

/** Without I, 1, O and 0, which look alike. */
export const MEMBER_OTP_ALPHABET = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789';
export const MEMBER_OTP_LENGTH = 16;
export const MEMBER_OTP_GROUP_SIZE = 4;

const FIRST_DIGIT = MEMBER_OTP_ALPHABET.indexOf('2');

export interface OneTimePassword {
  /** Shown once, right after it was made. */
  plaintext: string;
  /** Sent to the service. */
  hashed: string;
}

/** All characters are equally likely, as 256 is a multiple of the alphabet's length. */
export function generateOneTimePassword(random = randomBytes): string {
  const places = [...random(MEMBER_OTP_LENGTH)].map((byte) => byte % MEMBER_OTP_ALPHABET.length);
  const isDigit = (place: number) => place >= FIRST_DIGIT;
  if (places.every(isDigit)) places[0] = 0;
  if (!places.some(isDigit)) places[1] = FIRST_DIGIT;
  const symbols = places.map((place) => MEMBER_OTP_ALPHABET[place]).join('');
  return symbols.match(new RegExp(`.{${MEMBER_OTP_GROUP_SIZE}}`, 'g'))!.join('-');
}

export function createOneTimePassword(): OneTimePassword {
  const plaintext = generateOneTimePassword();
  return { plaintext, hashed: hashSHA256(plaintext) };
}
