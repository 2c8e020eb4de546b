import { findBookingReference } from '../detectors/tripText';
import { withoutFormerParts } from '../roles/formerParts';
import { createNumberReader } from '../roles/numberRoles';
import { NUMBER_WORDS, RECEIPT_WORDS } from '../roles/numberWords';
import type { OtpCard } from '../types';
import { foldCase } from '../wordSearch';
import { DISCOUNT_WORDS, OTHER_USES, OTP_GATE, OTP_KEYWORDS, SIGNING_IN } from './codeWords';
import { findValidity } from './validity';

interface OtpInput {
  subject?: string;
  text: string;
  /** When the message was written. The code's expiry is counted from here. */
  date?: number | string;
}

const MAX_TEXT_LENGTH = 4000;
const CONTEXT_BEFORE = 30;
const CONTEXT_AFTER = 12;
const MAX_KEYWORD_DISTANCE = 160;
/** A keyword behind a code is weaker evidence than one in front, so its distance counts more. */
const FOLLOWING_KEYWORD_FACTOR = 1.5;
const SUBJECT_BONUS = 20;
const LEADING_DIGIT_BONUS = 10;
const OWN_LINE_BONUS = 25;
/** Words for another use, such as a discount or a door, are searched this far around a code. */
const USE_RANGE_BEFORE = 120;
const USE_RANGE_AFTER = 40;
/** A text with more candidates than this is a list of other numbers. */
const MAX_NUMBERS = 50;

/**
 * The shapes of codes: single digits with blanks between them, groups of two to four digits, digits in a row, and
 * capitals mixed with digits. Some senders put their initial in front, which is not typed in: "H-482913". A match is
 * never a part of a longer word or number, an address or a date.
 */
const OTP_CODE_SHAPES =
  /(?<![\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Greek}\p{N}_@./:=-])(?:(?:\d[ \t\n]{1,3}){3,7}\d|\d{3}[ -]\d{3}|\d{4} \d{4}|\d\d \d\d \d\d|\d{4,8}|(?=[A-Z]*\d)(?=\d*[A-Z])[A-Z\d]{6,8}|[A-Z]-\d{6})(?![\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Greek}\p{N}_@/:-]|[.,]\p{N})/gu;

const MARK_AFTER = /^\s?(?:[₽₴$€£¥元円원₺%]|руб|р\.|грн|zł|usd|eur|rub|p?x\b)/;
const MARK_BEFORE = /(?:[₽$€£¥₴₺№#+/]|usd|eur|rub|№[:：])\s?$/;

/** A number that may be the first group of a longer one: "2348 123 4567", "482 913 557". */
const FIRST_GROUPS = /^(?:\d{4,5}$|\d{3}[ -])/;
const GROUP_AFTER = /^[ -]\d{3}/;
/** The same for pairs: "01 23 45 67 89". */
const PAIR_AFTER = /^ \d\d/;

/** "https://mail.example/confirm?id=482913", with or without its beginning. */
const WEB_ADDRESS = /(?:https?:\/\/|(?<![\w.-])[\w-]+(?:\.[\w-]+)+\/)[!-;=?-~]*[\w/]/gi;

/** The text with blanks in place of its web addresses: their numbers and words say nothing about a code. */
const withoutWebAddresses = (text: string): string =>
  text.includes('/') ? text.replace(WEB_ADDRESS, (address) => ' '.repeat(address.length)) : text;

/** Years, repeated digits, prices and parts of longer numbers are no codes. */
function isPlausibleCode(candidate: string, before: string, after: string): boolean {
  const code = candidate.replace(/[\s-]/g, '');
  const isYear = /^\d{4}$/.test(code) && Number(code) >= 1900 && Number(code) <= 2100;
  if (isYear || /^(\d)\1*$/.test(code)) return false;
  if (FIRST_GROUPS.test(candidate) && GROUP_AFTER.test(after)) return false;
  if (/^\d\d /.test(candidate) && PAIR_AFTER.test(after)) return false;
  return !MARK_AFTER.test(after) && !MARK_BEFORE.test(before) && !/\d(?:[ .]|,\s*)$/.test(before);
}

const PERCENTAGE = /\d ?%|% ?\d/;

/** A word with a number, such as "SPRING20", is a discount code. Codes for signing in are random. */
const isCatchword = (code: string) => /^(?=.*[AEIOUY])(?:[A-Z]{4,}\d{1,4}|[A-Z]{3,}20\d\d)$/.test(code);

interface Candidate {
  text: string;
  start: number;
  end: number;
  /** The lower the score, the likelier the candidate is the code. */
  score: number;
}

function listKeywords(folded: string): number[] {
  const positions: number[] = [];
  for (let word = OTP_KEYWORDS.find(folded); word; word = OTP_KEYWORDS.find(folded, word.end))
    positions.push(word.start);
  return positions;
}

function findCandidates(text: string, bonus: number): Candidate[] {
  if (text.search(OTP_CODE_SHAPES) === -1) return [];
  const folded = foldCase(text);
  const keywords = listKeywords(folded);
  if (keywords.length === 0) return [];

  const candidates: Candidate[] = [];
  let following = 0;
  for (const { 0: candidate, index: start } of text.matchAll(OTP_CODE_SHAPES)) {
    const end = start + candidate.length;
    while (following < keywords.length && keywords[following]! <= start) following += 1;
    const distance = Math.min(
      start - (keywords[following - 1] ?? Number.NEGATIVE_INFINITY),
      ((keywords[following] ?? Number.POSITIVE_INFINITY) - end) * FOLLOWING_KEYWORD_FACTOR,
    );
    const before = folded.slice(Math.max(0, start - CONTEXT_BEFORE), start);
    const after = folded.slice(end, end + CONTEXT_AFTER);
    if (distance > MAX_KEYWORD_DISTANCE || !isPlausibleCode(candidate, before, after)) continue;

    const isOnOwnLine = /\n\s*$/.test(before) || /^\s*\n/.test(after);
    const score =
      distance -
      bonus -
      (/^\d/.test(candidate) ? LEADING_DIGIT_BONUS : 0) -
      (isOnOwnLine ? OWN_LINE_BONUS : 0);
    candidates.push({ text, start, end, score });
    if (candidates.length === MAX_NUMBERS) break;
  }
  return candidates;
}

/**
 * Whether the text around a code says that it is for something other than signing in, such as a discount or a door.
 */
function hasOtherUse({ text, start, end }: Candidate): 'certainly' | 'perhaps' | undefined {
  const before = foldCase(text.slice(Math.max(0, start - USE_RANGE_BEFORE), start));
  const after = foldCase(text.slice(end, end + USE_RANGE_AFTER));
  const isDiscount =
    PERCENTAGE.test(before.slice(-USE_RANGE_AFTER)) || PERCENTAGE.test(after) || DISCOUNT_WORDS.isIn(after);
  if (isDiscount) return 'certainly';
  return isCatchword(text.slice(start, end)) || OTHER_USES.isIn(before + after) ? 'perhaps' : undefined;
}

/** Whether the sentence goes on with signing in or confirming: "Enter code 4829 in the app to confirm your address." */
function hasPurpose({ text, end }: Candidate): boolean {
  const [rest = ''] = /^[^\n.!?。]*/.exec(text.slice(end, end + USE_RANGE_BEFORE)) ?? [];
  return OTP_KEYWORDS.isIn(foldCase(rest));
}

const announcesCode = (subject: string): boolean =>
  NUMBER_WORDS(subject).some(({ role }) => role === 'oneTime');

/**
 * Whether the message brings a number for signing in. What stands behind the next number isn't read: at the end of any
 * message, banks and shops warn that codes are secret.
 */
function isForSigningIn(message: string, { text, start, end }: Candidate): boolean {
  const number = text.slice(start, end);
  const behind = message.lastIndexOf(number) + number.length;
  const next = message.slice(behind).search(/\d{4}/);
  const about = foldCase(next === -1 ? message : message.slice(0, behind + next));
  const [subject = ''] = about.split('\n');
  return announcesCode(subject) || SIGNING_IN.isIn(about) || findValidity(about) !== undefined;
}

const isReceipt = (text: string): boolean => RECEIPT_WORDS(foldCase(text)).length > 0;

/**
 * Whether the code stands on a receipt or an invoice. Such codes never expire, but the one for paying a bill does.
 */
function isOnReceipt(subject: string, { text, start }: Candidate): boolean {
  if (findValidity(text) !== undefined) return false;
  return isReceipt(subject) || (!announcesCode(foldCase(subject)) && isReceipt(text.slice(0, start)));
}

const PIN_IN_FRONT = /(?<!\p{L})pin[^\d\n]{0,12}$/iu;

/** A PIN behind the number of a booking opens that booking: "Confirmation number 4829133720, PIN code 4829". */
const isOfBooking = ({ text, start }: Candidate): boolean =>
  PIN_IN_FRONT.test(text.slice(Math.max(0, start - CONTEXT_BEFORE), start)) &&
  findBookingReference(text.slice(0, start)) !== undefined;

/** Keeps the results, because the subject and the body are asked about once for each of their candidates. */
function keepResults<Result>(read: (text: string) => Result): (text: string) => Result {
  const results = new Map<string, Result>();
  return (text) => {
    const result = results.get(text) ?? read(text);
    results.set(text, result);
    return result;
  };
}

const readCode = ({ text, start, end }: Candidate) => text.slice(start, end).replace(/^[A-Z]-|[\s-]/g, '');

/** Whether both are different codes of the same shape in the same text, so that nothing tells which one counts. */
function areRivals(one: Candidate, other: Candidate): boolean {
  if (one.text !== other.text) return false;
  const [code, otherCode] = [readCode(one), readCode(other)];
  return (
    code !== otherCode && code.length === otherCode.length && /[A-Z]/.test(code) === /[A-Z]/.test(otherCode)
  );
}

/**
 * The candidate that its own sentence calls a code. If there is none, the unclear candidate, provided that the message
 * is about signing in. A code that the message calls old is out, and rivals rule each other out.
 */
function chooseCode(candidates: readonly Candidate[], message: string): Candidate | undefined {
  const readNumbers = keepResults(createNumberReader);
  const dropFormerParts = keepResults(withoutFormerParts);
  const isAboutOtherUse = () => OTHER_USES.isIn(foldCase(message.slice(0, message.indexOf('\n'))));
  let clear: Candidate | undefined;
  const unclear: Candidate[] = [];
  for (const candidate of candidates) {
    if (clear && !areRivals(clear, candidate)) continue;
    const { text, start } = candidate;
    const role = readNumbers(text)(candidate);
    if (role === 'other' || dropFormerParts(text).charAt(start) !== text.charAt(start)) continue;
    const otherUse = hasOtherUse(candidate);
    if (role === 'code' && !otherUse && !isAboutOtherUse()) {
      if (clear) return undefined;
      clear = candidate;
    } else if (otherUse !== 'certainly') unclear.push(candidate);
  }
  if (clear) return clear;
  const [code, ...others] = unclear;
  const isOnly = code && !others.some((other) => areRivals(code, other));
  return isOnly && (hasPurpose(code) || isForSigningIn(message, code)) ? code : undefined;
}

/**
 * Finds the code for signing in or confirming something, and when it expires. In doubt it finds none: showing a wrong
 * code is worse than showing none. The time it takes grows only in proportion to the text, because the message list
 * calls it for every row it draws.
 */
export function detectOtp({ subject = '', text, date }: OtpInput): OtpCard | null {
  const start = text.slice(0, MAX_TEXT_LENGTH);
  if (subject.search(OTP_CODE_SHAPES) === -1 && start.search(OTP_CODE_SHAPES) === -1) return null;
  const body = withoutWebAddresses(start);
  const message = `${subject}\n${body}`;
  if (!OTP_GATE.isIn(foldCase(message))) return null;
  const candidates = [...findCandidates(subject, SUBJECT_BONUS), ...findCandidates(body, 0)].sort(
    (a, b) => a.score - b.score,
  );
  const best = chooseCode(candidates, message);
  if (!best || isOnReceipt(subject, best)) return null;
  if (isOfBooking(best) && !isForSigningIn(message, best)) return null;
  const writtenAt = typeof date === 'string' ? Date.parse(date) : date;
  const validity = writtenAt === undefined ? undefined : findValidity(body);
  const expiresAt = validity === undefined ? Number.NaN : writtenAt! + validity;
  return {
    kind: 'otp',
    code: readCode(best),
    ...(Number.isFinite(expiresAt) && { expiresAt }),
  };
}
