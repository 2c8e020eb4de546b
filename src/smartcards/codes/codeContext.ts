import type { ReadText } from './readText';
import {
  COPULAS,
  DISCOUNT_WORDS,
  NUMBER_WORDS,
  OTP_EXCLUSIONS,
  OTP_KEYWORDS,
  OTP_VALIDITY_WORDS,
  SIGN_IN_WORDS,
} from './vocabulary';

/** Tells a code from the other numbers of a letter that speaks of codes, by what stands around it. */

const EXCLUSION_RANGE = 60;
/** A price reduction is explained beside its code. */
const DISCOUNT_RANGE = 40;
const ADDRESS_RANGE = 40;

/** The line of an address that names the town: "10115 Berlin" below a street with its number, "Springfield, IL 62704". */
function isPostalCode(text: string, start: number, end: number): boolean {
  const before = text.slice(Math.max(0, start - ADDRESS_RANGE), start);
  if (/,\s[A-Z]{2}\s$/.test(before)) return true;
  const isBelowStreet = /(?:\p{L}[ .]{1,2}\d{1,4} ?[a-z]?|\n\d{1,4},? \p{L}[^\n]*),?\s*\n$/u.test(before);
  return (
    isBelowStreet && /^ \p{Lu}\p{L}+(?:[ -]\p{L}+){0,3}(?:\n|$)/u.test(text.slice(end, end + ADDRESS_RANGE))
  );
}

/**
 * Whether a number is given as a code, not merely counted near the word: it opens its line or sentence, follows a sign or
 * the name of a code, or is what a sentence about signing in comes to. Scripts without blanks are taken at their word.
 */
function isIntroduced(before: string): boolean {
  const [, word] =
    /(?<![\p{L}\p{N}])([\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Greek}]+)\s*$/u.exec(
      before.replace(NUMBER_WORDS, ''),
    ) ?? [];
  if (!word || /\n\s*$/.test(before) || COPULAS.has(word) || OTP_KEYWORDS.find(word)) return true;
  const sentence = before.split(/[.!?]\s|\n/).pop() ?? '';
  return SIGN_IN_WORDS.find(sentence) !== null;
}

/** "1204 people have voted." begins with a number, too: of a code the rest of the sentence says that it is one. */
function opensOtherSentence(before: string, after: string): boolean {
  if (!/[.!?] $/.test(before)) return false;
  const [rest = ''] = after.split(/[.!?](?:\s|$)|\n/);
  return /\p{L}/u.test(rest) && !OTP_KEYWORDS.find(rest) && !OTP_VALIDITY_WORDS.find(rest);
}

/** "SPRING20" is made to be remembered; a code for signing in is made by chance. */
const isCatchword = (code: string) => /^(?=.*[AEIOUY])[A-Z]{4,}\d{1,4}$/.test(code);

/** Whether a code makes something cheaper, by what stands beside it. */
const isDiscount = (before: string, after: string) =>
  /\d\s?%/.test(before) || /\d\s?%/.test(after) || DISCOUNT_WORDS.find(after) !== null;

/** The number lies between `start` and `end`. */
export function isGivenAsCode(text: ReadText, start: number, end: number): boolean {
  const { original, folded } = text;
  const before = folded.slice(Math.max(0, start - EXCLUSION_RANGE), start);
  if (OTP_EXCLUSIONS.find(before) || !isIntroduced(before)) return false;
  if (opensOtherSentence(before, folded.slice(end, end + EXCLUSION_RANGE))) return false;
  if (isDiscount(before.slice(-DISCOUNT_RANGE), folded.slice(end, end + DISCOUNT_RANGE))) return false;
  if (isPostalCode(original, start, end)) return false;
  return !isCatchword(original.slice(start, end)) || text.speaksOfSigningIn();
}
