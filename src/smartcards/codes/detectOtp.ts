import type { OtpCard } from '../types';
import { type FoundWord, foldCase } from '../wordSearch';
import {
  COPULAS,
  DISCOUNT_WORDS,
  HOUR_UNITS,
  MINUTE_UNITS,
  OTHER_CODES,
  OTP_EXCLUSIONS,
  OTP_GATE,
  OTP_KEYWORDS,
  OTP_VALIDITY_WORDS,
  SIGN_IN_WORDS,
} from './vocabulary';

interface OtpInput {
  subject?: string;
  text: string;
  /** When the message was written, so that the end of a code's validity can be told. */
  date?: number | string;
}

const MAX_TEXT_LENGTH = 4000;
const CONTEXT_BEFORE = 30;
const CONTEXT_AFTER = 12;
const EXCLUSION_RANGE = 60;
/** A price reduction is explained right behind its code. */
const DISCOUNT_RANGE = 40;
const MAX_KEYWORD_DISTANCE = 160;
/** A keyword that follows a code says less about it. */
const FOLLOWING_KEYWORD_FACTOR = 1.5;
const SUBJECT_BONUS = 20;
const LEADING_DIGIT_BONUS = 10;
const OWN_LINE_BONUS = 25;
/** How many characters may stand between a period and the word that makes it a validity. */
const MAX_GAP_AFTER_WORD = 25;
const MAX_GAP_AFTER_PERIOD = 15;
const HOUR_MS = 3_600_000;
const MINUTE_MS = 60_000;

/**
 * Digits typed out one by one, two groups of three, digits in a row, capitals mixed with digits. None is a part of a
 * longer word or number, of an address or of a date.
 */
const CODE_SHAPES =
  /(?<![\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Greek}\p{N}_@./:-])(?:(?:\d[ \t\n]{1,3}){3,7}\d|\d{3}[ -]\d{3}|\d{4,8}|(?=[A-Z]*\d)(?=\d*[A-Z])[A-Z\d]{6,8})(?![\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Greek}\p{N}_@/:-]|[.,]\p{N})/gu;

const MARK_AFTER = /^\s?(?:[₽₴$€£¥元円원₺%]|руб|р\.|грн|zł|usd|eur|rub|p?x\b)/;
const MARK_BEFORE = /(?:[₽$€£¥₴₺№#+/]|usd|eur|rub)\s?$/;

/**
 * The code for signing in or confirming something that a message brings, and until when it is good. Takes time in
 * proportion to the text, whatever stands in it: a list asks for every row that it draws.
 */
export function detectOtp({ subject = '', text, date }: OtpInput): OtpCard | null {
  const body = text.slice(0, MAX_TEXT_LENGTH);
  if (subject.search(CODE_SHAPES) === -1 && body.search(CODE_SHAPES) === -1) return null;
  if (!OTP_GATE.find(foldCase(`${subject}\n${body}`))) return null;
  const texts = [readText(subject), readText(body)] as const;
  const hasOthers = texts.some(({ otherEnds }) => otherEnds.length > 0);
  if (hasOthers && !texts.some(({ meant }) => OTP_GATE.find(meant))) return null;
  const [best] = [...findCandidates(texts[0], SUBJECT_BONUS), ...findCandidates(texts[1], 0)].sort(
    (a, b) => a.score - b.score,
  );
  if (!best) return null;
  const expiresAt = getExpiry(body, date);
  return { kind: 'otp', code: best.code, ...(expiresAt !== undefined && { expiresAt }) };
}

interface ReadText {
  original: string;
  folded: string;
  /** Without the names of codes that sign nobody in, every character in its place. */
  meant: string;
  /** Where those names end. */
  otherEnds: number[];
}

function readText(original: string): ReadText {
  const folded = foldCase(original);
  const otherEnds: number[] = [];
  let meant = '';
  let done = 0;
  for (let name = OTHER_CODES.find(folded); name; name = OTHER_CODES.find(folded, name.end)) {
    meant += folded.slice(done, name.start) + ' '.repeat(name.end - name.start);
    done = name.end;
    otherEnds.push(done);
  }
  return { original, folded, meant: meant + folded.slice(done), otherEnds };
}

function keywordPositions(text: string): number[] {
  const positions: number[] = [];
  for (let word = OTP_KEYWORDS.find(text); word; word = OTP_KEYWORDS.find(text, word.end))
    positions.push(word.start);
  return positions;
}

const withoutGaps = (candidate: string) => candidate.replace(/[\s-]/g, '');

/** Years, repeated digits, prices and parts of longer numbers are no codes. */
function isPlausibleCode(candidate: string, before: string, after: string): boolean {
  const code = withoutGaps(candidate);
  const isYear = /^\d{4}$/.test(code) && Number(code) >= 1900 && Number(code) <= 2100;
  if (isYear || /^(\d)\1*$/.test(code)) return false;
  return !MARK_AFTER.test(after) && !MARK_BEFORE.test(before) && !/(?:\d[ ,.]|,\s*)$/.test(before);
}

/** The line of an address that names the town: "10115 Berlin" below a street with its number, "Springfield, IL 62704". */
function isPostalCode(text: string, start: number, end: number): boolean {
  const before = text.slice(Math.max(0, start - CONTEXT_BEFORE), start);
  if (/,\s[A-Z]{2}\s$/.test(before)) return true;
  const isBelowStreet = /(?:\p{L}[ .]{1,2}\d{1,4} ?[a-z]?|\n\d{1,4},? \p{L}[^\n]*),?\s*\n$/u.test(before);
  return isBelowStreet && /^ \p{Lu}\p{L}+(?:[ -]\p{L}+){0,3}(?:\n|$)/u.test(text.slice(end, end + 40));
}

/**
 * Whether a number is given as a code, not merely counted near the word: it opens its line or sentence, follows a sign or
 * the name of a code, or is what a sentence about signing in comes to. Scripts without blanks are taken at their word.
 */
function isIntroduced(before: string): boolean {
  const [, word] =
    /(?<![\p{L}\p{N}])([\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Greek}]+)\s*$/u.exec(before) ?? [];
  if (!word || /\n\s*$/.test(before) || COPULAS.has(word) || OTP_KEYWORDS.find(word)) return true;
  const sentence = before.split(/[.!?]\s|\n/).pop() ?? '';
  return SIGN_IN_WORDS.find(sentence) !== null;
}

/** "SPRING20" is made to be remembered; a code for signing in is made by chance. */
const isCatchword = (code: string) => /^(?=.*[AEIOUY])[A-Z]{4,}\d{1,4}$/.test(code);

/** Whether a code makes something cheaper, by what stands beside it. */
const isDiscount = (before: string, after: string) =>
  /\d\s?%/.test(before) || /\d\s?%/.test(after) || DISCOUNT_WORDS.find(after) !== null;

interface Candidate {
  code: string;
  /** The lower, the likelier. */
  score: number;
}

function findCandidates({ original, folded, meant, otherEnds }: ReadText, bonus: number): Candidate[] {
  if (original.search(CODE_SHAPES) === -1) return [];
  const keywords = keywordPositions(meant);
  if (keywords.length === 0) return [];

  const candidates: Candidate[] = [];
  let signsIn: boolean | undefined;
  let following = 0;
  let followingOther = 0;
  for (const { 0: candidate, index: start } of original.matchAll(CODE_SHAPES)) {
    const end = start + candidate.length;
    while (following < keywords.length && keywords[following]! <= start) following += 1;
    while (followingOther < otherEnds.length && otherEnds[followingOther]! <= start) followingOther += 1;
    const otherEnd = otherEnds[followingOther - 1] ?? Number.NEGATIVE_INFINITY;
    const isOther =
      start - otherEnd <= EXCLUSION_RANGE && otherEnd > (keywords[following - 1] ?? Number.NEGATIVE_INFINITY);
    const distance = Math.min(
      start - (keywords[following - 1] ?? Number.NEGATIVE_INFINITY),
      ((keywords[following] ?? Number.POSITIVE_INFINITY) - end) * FOLLOWING_KEYWORD_FACTOR,
    );
    const before = folded.slice(Math.max(0, start - CONTEXT_BEFORE), start);
    const after = folded.slice(end, end + CONTEXT_AFTER);
    if (distance > MAX_KEYWORD_DISTANCE || !isPlausibleCode(candidate, before, after)) continue;
    const context = folded.slice(Math.max(0, start - EXCLUSION_RANGE), start);
    if (OTP_EXCLUSIONS.find(context) || !isIntroduced(context)) continue;
    if (isOther || isDiscount(before, folded.slice(end, end + DISCOUNT_RANGE))) continue;
    if (isPostalCode(original, start, end)) continue;
    if (isCatchword(candidate)) {
      signsIn ??= SIGN_IN_WORDS.find(folded) !== null;
      if (!signsIn) continue;
    }

    const isOnOwnLine = /\n\s*$/.test(before) || /^\s*\n/.test(after);
    const score =
      distance -
      bonus -
      (/^\d/.test(candidate) ? LEADING_DIGIT_BONUS : 0) -
      (isOnOwnLine ? OWN_LINE_BONUS : 0);
    candidates.push({ code: withoutGaps(candidate), score });
  }
  return candidates;
}

interface Period {
  milliseconds: number;
  /** Its unit; as a stem it goes on for some letters. */
  unit: FoundWord;
}

/** "10 minutes" and the like. */
function readPeriod(text: string, start: number): Period | null {
  const [period = '', number] = /^(\d{1,3})\s?/.exec(text.slice(start, start + 4)) ?? [];
  if (!number) return null;
  const unitStart = start + period.length;
  const minutes = MINUTE_UNITS.matchAt(text, unitStart);
  const unit = minutes ?? HOUR_UNITS.matchAt(text, unitStart);
  return unit && { milliseconds: Number(number) * (minutes ? MINUTE_MS : HOUR_MS), unit };
}

/** "valid for 10 minutes" */
function findPeriodAfterWord(text: string): Period | null {
  let word = OTP_VALIDITY_WORDS.find(text);
  while (word) {
    const gap = text.slice(word.end, word.end + MAX_GAP_AFTER_WORD + 1).search(/\d/);
    const period = gap === -1 ? null : readPeriod(text, word.end + gap);
    if (period) return period;
    word = OTP_VALIDITY_WORDS.find(text, word.start + 1);
  }
  return null;
}

/** "within 10 minutes it expires" */
function findPeriodBeforeWord(text: string): Period | null {
  for (const { 0: digits, index } of text.matchAll(/\d+/g)) {
    const period = digits.length > 3 ? null : readPeriod(text, index);
    if (!period) continue;
    const { stemEnd, end } = period.unit;
    for (let place = stemEnd; place <= end + MAX_GAP_AFTER_PERIOD; place += 1) {
      if (OTP_VALIDITY_WORDS.matchAt(text, place)) return period;
      if (/\d/.test(text.charAt(place))) break;
    }
  }
  return null;
}

function getExpiry(body: string, date: number | string | undefined): number | undefined {
  const writtenAt = typeof date === 'string' ? Date.parse(date) : date;
  if (writtenAt === undefined || !Number.isFinite(writtenAt)) return undefined;
  const text = foldCase(body);
  const period = findPeriodAfterWord(text) ?? findPeriodBeforeWord(text);
  return period ? writtenAt + period.milliseconds : undefined;
}
