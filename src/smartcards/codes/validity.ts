import { type FoundWord, foldCase } from '../wordSearch';
import { HOUR_UNITS, MINUTE_UNITS, OTP_VALIDITY_WORDS, UNTIL_WORDS } from './codeWords';

/** How many characters may stand between a period, such as "10 minutes", and a word such as "valid" or "expires". */
const MAX_GAP_AFTER_WORD = 25;
const MAX_GAP_AFTER_PERIOD = 15;
const HOUR_MS = 3_600_000;
const MINUTE_MS = 60_000;

interface Period {
  milliseconds: number;
  /** The word for minutes or hours. The vocabulary has only its stem, so the word may go on behind `end`. */
  unit: FoundWord;
}

/** Reads a period such as "10 minutes", but not the end of a time of day: "10:00 horas", "14時35分". */
function readPeriod(text: string, start: number): Period | null {
  const [period = '', number] = /^(\d{1,3})\s?/.exec(text.slice(start, start + 4)) ?? [];
  if (!Number(number) || /(?:[:.h]|[時时点點시]\s?)$/.test(text.slice(Math.max(0, start - 2), start)))
    return null;
  const unitStart = start + period.length;
  const minutes = MINUTE_UNITS.matchAt(text, unitStart);
  const unit = minutes ?? HOUR_UNITS.matchAt(text, unitStart);
  return unit && { milliseconds: Number(number) * (minutes ? MINUTE_MS : HOUR_MS), unit };
}

/** Finds "valid for 10 minutes", but not "valid until 14 hours". */
function findPeriodAfterWord(text: string): Period | null {
  let word = OTP_VALIDITY_WORDS.find(text);
  while (word) {
    const gap = text.slice(word.end, word.end + MAX_GAP_AFTER_WORD + 1).search(/\d/);
    const period = gap === -1 ? null : readPeriod(text, word.end + gap);
    const isDaytime =
      period && period.milliseconds >= HOUR_MS && UNTIL_WORDS.find(text.slice(word.end, word.end + gap));
    if (period && !isDaytime) return period;
    word = OTP_VALIDITY_WORDS.find(text, word.start + 1);
  }
  return null;
}

/** Finds "within 10 minutes it expires". */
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

/** For how many milliseconds the code is valid, according to the text. */
export function findValidity(text: string): number | undefined {
  const folded = foldCase(text);
  return (findPeriodAfterWord(folded) ?? findPeriodBeforeWord(folded))?.milliseconds;
}
