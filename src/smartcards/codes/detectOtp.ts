import { withoutFormerParts } from '../roles/formerParts';
import { createNumberReader } from '../roles/numberRoles';
import type { OtpCard } from '../types';
import { foldCase } from '../wordSearch';
import { findValidity } from './validity';
import { DISCOUNT_WORDS, OTHER_USES, OTP_GATE, OTP_KEYWORDS, SIGNING_IN } from './vocabulary';

interface OtpInput {
  subject?: string;
  text: string;
  /** When the message was written, so that the end of a code's validity can be told. */
  date?: number | string;
}

const MAX_TEXT_LENGTH = 4000;
const CONTEXT_BEFORE = 30;
const CONTEXT_AFTER = 12;
const MAX_KEYWORD_DISTANCE = 160;
/** A keyword that follows a code says less about it. */
const FOLLOWING_KEYWORD_FACTOR = 1.5;
const SUBJECT_BONUS = 20;
const LEADING_DIGIT_BONUS = 10;
const OWN_LINE_BONUS = 25;
/** What else a code is for stands so near to it. */
const USE_RANGE_BEFORE = 120;
const USE_RANGE_AFTER = 40;
/** Texts with more numbers than these are lists of something else. */
const MAX_NUMBERS = 50;

/**
 * Digits typed out one by one, groups of two to four, digits in a row, capitals mixed with digits. None is a part of a
 * longer word or number, of an address or of a date.
 */
const OTP_CODE_SHAPES =
  /(?<![\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Greek}\p{N}_@./:-])(?:(?:\d[ \t\n]{1,3}){3,7}\d|\d{3}[ -]\d{3}|\d{4} \d{4}|\d\d \d\d \d\d|\d{4,8}|(?=[A-Z]*\d)(?=\d*[A-Z])[A-Z\d]{6,8})(?![\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Greek}\p{N}_@/:-]|[.,]\p{N})/gu;

const MARK_AFTER = /^\s?(?:[₽₴$€£¥元円원₺%]|руб|р\.|грн|zł|usd|eur|rub|p?x\b)/;
const MARK_BEFORE = /(?:[₽$€£¥₴₺№#+/]|usd|eur|rub)\s?$/;

/** "2348 123 4567" goes on. */
const GROUP_AFTER = /^[ -]\d{3}/;
/** "01 23 45 67 89" too. */
const PAIR_AFTER = /^ \d\d/;

/** Years, repeated digits, prices and parts of longer numbers are no codes. */
function isPlausibleCode(candidate: string, before: string, after: string): boolean {
  const code = candidate.replace(/[\s-]/g, '');
  const isYear = /^\d{4}$/.test(code) && Number(code) >= 1900 && Number(code) <= 2100;
  if (isYear || /^(\d)\1*$/.test(code)) return false;
  if (/^\d{4,5}$/.test(candidate) && GROUP_AFTER.test(after)) return false;
  if (/^\d\d /.test(candidate) && PAIR_AFTER.test(after)) return false;
  return !MARK_AFTER.test(after) && !MARK_BEFORE.test(before) && !/\d(?:[ .]|,\s*)$/.test(before);
}

/** "SPRING20" is made to be remembered; a code for signing in is made by chance. */
const isCatchword = (code: string) => /^(?=.*[AEIOUY])[A-Z]{4,}\d{1,4}$/.test(code);

interface Candidate {
  text: string;
  start: number;
  end: number;
  /** The lower, the likelier. */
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
  if (candidates.length === 0) return candidates;
  const valid = withoutFormerParts(text);
  return candidates.filter(({ start }) => valid.charAt(start) === text.charAt(start));
}

/** What stands beside a code tells whether it is for something else: it makes something cheaper, or opens a door. */
function hasOtherUse({ text, start, end }: Candidate): 'certainly' | 'perhaps' | undefined {
  const before = foldCase(text.slice(Math.max(0, start - USE_RANGE_BEFORE), start));
  const after = foldCase(text.slice(end, end + USE_RANGE_AFTER));
  const isDiscount =
    /\d\s?%/.test(before.slice(-USE_RANGE_AFTER)) ||
    /\d\s?%/.test(after) ||
    DISCOUNT_WORDS.find(after) !== null;
  if (isDiscount) return 'certainly';
  return isCatchword(text.slice(start, end)) || OTHER_USES.find(before + after) ? 'perhaps' : undefined;
}

/** The likeliest that is a code by its own words; else the likeliest that may be one, if the letter is about signing in. */
function chooseCode(
  candidates: readonly Candidate[],
  isAboutSigningIn: () => boolean,
): Candidate | undefined {
  const readers = new Map<string, ReturnType<typeof createNumberReader>>();
  let unsure: Candidate | undefined;
  for (const candidate of candidates) {
    const getRole = readers.get(candidate.text) ?? createNumberReader(candidate.text);
    readers.set(candidate.text, getRole);
    const role = getRole(candidate);
    const otherUse = role === 'other' ? 'certainly' : hasOtherUse(candidate);
    if (role === 'code' && !otherUse) return candidate;
    if (otherUse !== 'certainly') unsure ??= candidate;
  }
  return unsure && isAboutSigningIn() ? unsure : undefined;
}

/**
 * The code for signing in or confirming something that a message brings, and until when it is good. A wrong one is worse
 * than none. Takes time in proportion to the text, whatever stands in it: a list asks for every row that it draws.
 */
export function detectOtp({ subject = '', text, date }: OtpInput): OtpCard | null {
  const body = text.slice(0, MAX_TEXT_LENGTH);
  if (subject.search(OTP_CODE_SHAPES) === -1 && body.search(OTP_CODE_SHAPES) === -1) return null;
  const message = foldCase(`${subject}\n${body}`);
  if (!OTP_GATE.find(message)) return null;
  const candidates = [...findCandidates(subject, SUBJECT_BONUS), ...findCandidates(body, 0)].sort(
    (a, b) => a.score - b.score,
  );
  const best = chooseCode(
    candidates,
    () => findValidity(message) !== undefined || SIGNING_IN.find(message) !== null,
  );
  if (!best) return null;
  const writtenAt = typeof date === 'string' ? Date.parse(date) : date;
  const validity = writtenAt === undefined ? undefined : findValidity(body);
  const expiresAt = validity === undefined ? Number.NaN : writtenAt! + validity;
  return {
    kind: 'otp',
    code: best.text.slice(best.start, best.end).replace(/[\s-]/g, ''),
    ...(Number.isFinite(expiresAt) && { expiresAt }),
  };
}
