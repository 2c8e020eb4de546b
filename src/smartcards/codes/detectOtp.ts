import type { OtpCard } from '../types';
import { type FoundWord, foldCase } from '../wordSearch';
import { isGivenAsCode } from './codeContext';
import { type ReadText, readText } from './readText';
import { HOUR_UNITS, MINUTE_UNITS, OTP_GATE, OTP_KEYWORDS, OTP_VALIDITY_WORDS } from './vocabulary';

interface OtpInput {
  subject?: string;
  text: string;
  /** When the message was written, so that the end of a code's validity can be told. */
  date?: number | string;
}

const MAX_TEXT_LENGTH = 4000;
const CONTEXT_BEFORE = 30;
const CONTEXT_AFTER = 12;
/** A number so near behind the name of another code is that one. */
const OTHER_CODE_RANGE = 60;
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
const OTP_CODE_SHAPES =
  /(?<![\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Greek}\p{N}_@./:-])(?:(?:\d[ \t\n]{1,3}){3,7}\d|\d{3}[ -]\d{3}|\d{4,8}|(?=[A-Z]*\d)(?=\d*[A-Z])[A-Z\d]{6,8})(?![\p{Script=Latin}\p{Script=Cyrillic}\p{Script=Greek}\p{N}_@/:-]|[.,]\p{N})/gu;

const MARK_AFTER = /^\s?(?:[₽₴$€£¥元円원₺%]|руб|р\.|грн|zł|usd|eur|rub|p?x\b)/;
const MARK_BEFORE = /(?:[₽$€£¥₴₺№#+/]|usd|eur|rub)\s?$/;

/**
 * The code for signing in or confirming something that a message brings, and until when it is good. Takes time in
 * proportion to the text, whatever stands in it: a list asks for every row that it draws.
 */
export function detectOtp({ subject = '', text, date }: OtpInput): OtpCard | null {
  const body = text.slice(0, MAX_TEXT_LENGTH);
  if (subject.search(OTP_CODE_SHAPES) === -1 && body.search(OTP_CODE_SHAPES) === -1) return null;
  if (!OTP_GATE.find(foldCase(`${subject}\n${body}`))) return null;
  const texts = [readText(subject), readText(body)] as const;
  const hasOthers = texts.some(({ otherEnds }) => otherEnds.length > 0);
  if (hasOthers && !texts.some(({ meant }) => OTP_GATE.find(meant))) return null;
  const best = [...findCandidates(texts[0], SUBJECT_BONUS), ...findCandidates(texts[1], 0)]
    .sort((a, b) => a.score - b.score)
    .find(({ text, start, end }) => isGivenAsCode(text, start, end));
  if (!best) return null;
  const expiresAt = getExpiry(body, date);
  return {
    kind: 'otp',
    code: withoutGaps(best.text.original.slice(best.start, best.end)),
    ...(expiresAt !== undefined && { expiresAt }),
  };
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

interface Candidate {
  text: ReadText;
  start: number;
  end: number;
  /** The lower, the likelier. */
  score: number;
}

function findCandidates(text: ReadText, bonus: number): Candidate[] {
  const { original, folded, meant, otherEnds } = text;
  const keywords = keywordPositions(meant);
  if (keywords.length === 0) return [];

  const candidates: Candidate[] = [];
  let following = 0;
  let followingOther = 0;
  for (const { 0: candidate, index: start } of original.matchAll(OTP_CODE_SHAPES)) {
    const end = start + candidate.length;
    while (following < keywords.length && keywords[following]! <= start) following += 1;
    while (followingOther < otherEnds.length && otherEnds[followingOther]! <= start) followingOther += 1;
    const keyword = keywords[following - 1] ?? Number.NEGATIVE_INFINITY;
    const otherEnd = otherEnds[followingOther - 1] ?? Number.NEGATIVE_INFINITY;
    if (otherEnd > keyword && start - otherEnd <= OTHER_CODE_RANGE) continue;
    const distance = Math.min(
      start - keyword,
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
