import { type FoundWord, findLastEnd, foldCase } from '../wordSearch';
import { HOUR_UNITS, MINUTE_UNITS, OTP_VALIDITY_WORDS, UNTIL_WORDS } from './codeWords';

/** How many characters may stand between a period, such as "10 minutes", and a word such as "valid" or "expires". */
const MAX_GAP_AFTER_WORD = 25;
const MAX_GAP_AFTER_PERIOD = 15;
const LONGEST_WORD = 40;
const HOUR_MS = 3_600_000;
const MINUTE_MS = 60_000;

interface Period {
  start: number;
  milliseconds: number;
  /** The word for minutes or hours. The vocabulary has only its stem, so the word may go on behind `end`. */
  unit: FoundWord;
}

/** Finds the periods, such as "10 minutes", but not the end of a time of day: "10:00 horas", "14時35分". */
function listPeriods(text: string): Period[] {
  const periods: Period[] = [];
  for (const { 0: written, index: start } of text.matchAll(/\d+\s?/g)) {
    const number = Number(written);
    const isDaytime = /(?:[:.h]|[時时点點시]\s?)$/.test(text.slice(Math.max(0, start - 2), start));
    if (number === 0 || number > 999 || isDaytime) continue;
    const minutes = MINUTE_UNITS.matchAt(text, start + written.length);
    const unit = minutes ?? HOUR_UNITS.matchAt(text, start + written.length);
    if (unit) periods.push({ start, milliseconds: number * (minutes ? MINUTE_MS : HOUR_MS), unit });
  }
  return periods;
}

/** "valid for 10 minutes", but not "valid until 14 hours" */
function isBehindWord(text: string, { start, milliseconds }: Period): boolean {
  const before = text.slice(Math.max(0, start - MAX_GAP_AFTER_WORD - LONGEST_WORD), start);
  const [words = ''] = /\D*$/.exec(before) ?? [];
  const end = findLastEnd(words, OTP_VALIDITY_WORDS);
  if (end === 0 || words.length - end > MAX_GAP_AFTER_WORD) return false;
  return milliseconds < HOUR_MS || !UNTIL_WORDS.isIn(words.slice(end));
}

/** "within 10 minutes it expires" */
function isInFrontOfWord(text: string, { unit }: Period): boolean {
  const [words = ''] =
    /^\D*/.exec(text.slice(unit.stemEnd, unit.end + MAX_GAP_AFTER_PERIOD + LONGEST_WORD)) ?? [];
  const word = OTP_VALIDITY_WORDS.find(words);
  return word !== null && unit.stemEnd + word.start <= unit.end + MAX_GAP_AFTER_PERIOD;
}

/** For how many milliseconds the code is valid, according to the text. */
export function findValidity(text: string): number | undefined {
  const folded = foldCase(text);
  const periods = listPeriods(folded);
  const period =
    periods.find((one) => isBehindWord(folded, one)) ?? periods.find((one) => isInFrontOfWord(folded, one));
  return period?.milliseconds;
}
