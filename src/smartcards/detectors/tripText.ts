import { foldCase } from '../wordSearch';
import { BOOKING_REFERENCE_LABELS, OFFER_WORDS } from './tripWords';

/** What flights and stays have in common in plain words. All of it comes out as the message wrote it. */

const MONTH = String.raw`(?:Jan|Feb|Mar|Apr|May|Jun|Jul|Aug|Sept?|Oct|Nov|Dec)[a-z]*(?![a-zÀ-ɏ])\.?`;
const CAPITAL_MONTH =
  'JAN(?:UARY)?|FEB(?:RUARY)?|MAR(?:CH)?|APR(?:IL)?|MAY|JUNE?|JULY?|AUG(?:UST)?|SEPT?(?:EMBER)?|OCT(?:OBER)?|NOV(?:EMBER)?|DEC(?:EMBER)?';
const ENGLISH_DAY = String.raw`\d{1,2}(?:(?:st|nd|rd|th)\b(?:\s+of\b)?)?`;
const WEEKDAY = String.raw`(?:Mon|Tue|Wed|Thu|Fri|Sat|Sun)[a-z]*\.?,?`;
const SLAVIC_MONTH = String.raw`(?:январ|феврал|март|апрел|мая|май|июн|июл|август|сентябр|октябр|ноябр|декабр|січ|лют|берез|квіт|трав|черв|лип|серп|верес|жовт|листопад|груд)\p{L}*`;

/** Names of months in the languages of bookings, whole or shortened, as they stand behind a day: "12. März", "12 de marzo". */
const NAMED_MONTH = `(?:${[
  'jan(?:uar|vier|uari|eiro)?|jän(?:ner)?|janv|ene(?:ro)?|gennaio|ocak|stycznia|januari',
  'feb(?:ruar|rero|braio|ruari)?|févr?(?:ier)?|fev(?:ereiro)?|şubat|lutego',
  'märz|mär|mars|mar(?:zo|ço|t|ca|et)?|maart|mrt',
  'apr(?:il|ile)?|avr(?:il)?|abr(?:il)?|nisan|kwietnia',
  'mai|maio|mayo|mag(?:gio)?|mei|mayıs|maja',
  'jun(?:i|io|ho)?|juin|giu(?:gno)?|haziran|czerwca',
  'jul(?:i|io|ho)?|juil(?:let)?|lug(?:lio)?|temmuz|lipca',
  'aug(?:ust|ustus)?|août|ago(?:sto)?|ağustos|sierpnia|agustus',
  'sept?(?:ember|embre|tembre|tiembre)?|setembro|settembre|eylül|września',
  'okt(?:ober)?|oct(?:obre|ubre)?|outubro|ott(?:obre)?|ekim|października',
  'nov(?:ember|embre|iembre|embro)?|kasım|listopada',
  'dez(?:ember|embro)?|déc(?:embre)?|dic(?:iembre|embre)?|dec(?:ember)?|aralık|grudnia|desember',
  'يناير|فبراير|مارس|[أا]بريل|مايو|يونيو|يوليو|[أا]غسطس|سبتمبر|[أا]كتوبر|نوفمبر|ديسمبر',
  'ב?(?:ינואר|פברואר|מרץ|אפריל|מאי|יוני|יולי|אוגוסט|ספטמבר|אוקטובר|נובמבר|דצמבר)',
].join('|')})`;

/** Short names that are words of their own as well: a year, a full stop or the end of the line shows what they are. */
const SHORT_MONTH = String.raw`(?:gen|oca|sty|şub|lut|nis|kwi|maj|may|haz|cze|tem|lip|agu|ağu|sie|set|eyl|wrz|out|eki|paź|kas|lis|ara|des|gru|янв|февр?|мар|апр|авг|сент?|окт|нояб?|дек|січ|бер|вер|лист)(?=\.|\s+(?:de\s+)?20\d\d|\s*(?:[\n,(–-]|$))`;

/** Of two that begin at the same place the earlier one counts. */
const DATE_PATTERNS = [
  new RegExp(String.raw`${WEEKDAY}\s+(?:${ENGLISH_DAY}\s+${MONTH}|${MONTH}\s+${ENGLISH_DAY})(?:,?\s+\d{4})?`),
  new RegExp(String.raw`\b${ENGLISH_DAY}\s+${MONTH}(?:\s+\d{4})?`),
  new RegExp(String.raw`\b${MONTH}\s+${ENGLISH_DAY}(?:,?\s+\d{4})?`),
  new RegExp(String.raw`(?<!\d)\d{1,2}\s+${SLAVIC_MONTH}(?:\s+\d{4})?`, 'iu'),
  /\b\d{4}-\d{2}-\d{2}\b/,
  // A full stop may end the sentence, but no longer number.
  /(?<![\d.])\d{1,2}[./]\d{1,2}[./]\d{2,4}(?!\d|\.\d)/,
  /(?:\d{4}[年년]\s?)?\d{1,2}[月월]\s?\d{1,2}[日일]/,
  // Where the year stands first, and as it is written in the Netherlands.
  /(?<![\d./])20\d\d([./])\s?\d{1,2}\1\s?\d{1,2}(?!\d)/,
  /(?<![\d-])\d{1,2}-\d{1,2}-20\d\d(?![\d-])/,
  /(?<!\d)\d{1,2}\s+(?:tháng|thg)\s+\d{1,2}(?:,?\s+(?:năm\s+)?\d{4})?/i,
  // "12MAR27", as on tickets.
  new RegExp(String.raw`(?<![A-Za-z\d])\d{1,2} ?(?:${CAPITAL_MONTH})(?: ?(?:20)?\d\d)?(?![A-Za-z\d:])`),
  new RegExp(
    String.raw`(?<![\d.,])(?:[12]\d|3[01]|0?[1-9])(?:\.|er|º)?\s+(?:de\s+)?(?:${NAMED_MONTH}|${SHORT_MONTH})(?!\p{L})(?:\.?\s+(?:de\s+)?\d{4}(?!\d))?`,
    'iu',
  ),
  // "12.03.", as it is written where the year is clear.
  /(?<![\d.,])(?:[12]\d|3[01]|0?[1-9])\.(?:1[0-2]|0?[1-9])\.(?![\d.])/,
];

/** The date that stands first in a text. */
export function findDate(text: string): { value: string; index: number } | undefined {
  let first: RegExpExecArray | undefined;
  for (const pattern of DATE_PATTERNS) {
    const match = pattern.exec(text);
    if (match && (!first || match.index < first.index)) first = match;
  }
  // Behind a whole name the full stop ends the sentence.
  return first && { value: first[0].trim().replace(/(\p{L}{5})\.$/u, '$1'), index: first.index };
}

const CURRENCY = String.raw`(?:[$€£¥₽₴₺₹₩₫]|(?:usd|eur|gbp|chf|kr|nok|sek|dkk|zł|pln|tl|rp|idr|vnd|руб|грн|元|円|원)(?!\p{L}))`;
export const PRICE = String.raw`(?:${CURRENCY}\s?\d|\d[\d.,\s]{0,9}\s?${CURRENCY})`;
/** "from $99" */
const FROM_PRICE = new RegExp(
  String.raw`(?<!\p{L})(?:from|ab|dès|partir de|desde|da|partire da|vanaf|od|от|від)\s(?:(?:just|only|nur|solo)\s)?${PRICE}`,
  'iu',
);

/** What a journey could cost is no journey. */
export const isOffer = (text: string): boolean =>
  FROM_PRICE.test(text) || OFFER_WORDS.find(foldCase(text)) !== null;

const LABELLED_REFERENCE = /\s*(?:[:：#№]\s*)?(?:is\s+)?([a-z\d]{5,10})(?![\p{L}\p{N}])/iuy;

/**
 * The reference of a booking, which is written in capitals. Any other word behind a label is a heading, and the next label
 * may be a part of it: "Booking confirmation", and below it "Booking reference: X7K2QP".
 */
export function findBookingReference(text: string): string | undefined {
  const folded = foldCase(text);
  let label = BOOKING_REFERENCE_LABELS.find(folded);
  while (label) {
    LABELLED_REFERENCE.lastIndex = label.end;
    const reference = LABELLED_REFERENCE.exec(text)?.[1];
    if (reference && reference === reference.toUpperCase()) return reference;
    label = BOOKING_REFERENCE_LABELS.find(folded, label.end);
  }
  return undefined;
}
