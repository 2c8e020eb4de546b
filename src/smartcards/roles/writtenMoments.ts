import { parseLooseDate, readMonth } from '../trips/tripDates';

/** Finds days and times of day as people and machines write them, and returns them as written. */

const ENGLISH_MONTH =
  'Jan(?:uary)?|Feb(?:ruary)?|Mar(?:ch)?|Apr(?:il)?|May|June?|July?|Aug(?:ust)?|Sept?(?:ember)?|Oct(?:ober)?|Nov(?:ember)?|Dec(?:ember)?';
/** No letter may follow: the French "Mardi 17" is no day in March. */
const MONTH = String.raw`(?:${ENGLISH_MONTH})(?![a-zÀ-ɏ])\.?`;
const CAPITAL_MONTH = ENGLISH_MONTH.toUpperCase();
const ENGLISH_DAY = String.raw`\d{1,2}(?:(?:st|nd|rd|th)\b(?:\s+of\b)?)?`;
const WEEKDAY = String.raw`(?:Mon|Tue|Wed|Thu|Fri|Sat|Sun)[a-z]*\.?,?`;
const SLAVIC_MONTH = String.raw`(?:январ|феврал|март|апрел|мая|май|июн|июл|август|сентябр|октябр|ноябр|декабр|січ|лют|берез|квіт|трав|черв|лип|серп|верес|жовт|листопад|груд)\p{L}*`;

/**
 * The names of months in the languages of bookings, whole or shortened, as they follow a day: "12. März", "12 de
 * marzo".
 */
const NAMED_MONTH = `(?:${[
  'jan(?:uar|vier|uari|eiro)?|jän(?:ner)?|janv|ene(?:ro)?|gennaio|ocak|stycznia|januari|ledna|ianuarie|tammikuuta|ιανουαρίου',
  'feb(?:ruar|rero|braio|ruari)?|févr?(?:ier)?|fev(?:ereiro)?|şubat|lutego|februari|února|februarie|helmikuuta|φεβρουαρίου',
  'märz|mär|mars|mar(?:zo|ço|t|ca|et)?|maart|marts|mrt|marca|března|martie|maaliskuuta|μαρτίου',
  'apr(?:il|ile)?|avr(?:il)?|abr(?:il)?|nisan|kwietnia|dubna|aprilie|huhtikuuta|απριλίου',
  'mai|maio|mayo|mag(?:gio)?|mei|mayıs|maja|maj|května|toukokuuta|μαΐου',
  'jun(?:i|io|ho)?|juin|giu(?:gno)?|haziran|czerwca|června|iunie|kesäkuuta|ιουνίου',
  'jul(?:i|io|ho)?|juil(?:let)?|lug(?:lio)?|temmuz|lipca|července|iulie|heinäkuuta|ιουλίου',
  'aug(?:ust|ustus|usti)?|août|ago(?:sto)?|ağustos|sierpnia|agustus|srpna|elokuuta|αυγούστου',
  'sept?(?:ember|embre|tembre|tiembre)?|setembro|settembre|eylül|września|září|septembrie|syyskuuta|σεπτεμβρίου',
  'okt(?:ober)?|oct(?:obre|ubre)?|outubro|ott(?:obre)?|ekim|października|října|octombrie|lokakuuta|οκτωβρίου',
  'nov(?:ember|embre|iembre|embro)?|kasım|listopada|listopadu|noiembrie|marraskuuta|νοεμβρίου',
  'dez(?:ember|embro)?|déc(?:embre)?|dic(?:iembre|embre)?|dec(?:ember)?|aralık|grudnia|desember|prosince|decembrie|joulukuuta|δεκεμβρίου',
  'يناير|فبراير|مارس|[أا]بريل|مايو|يونيو|يوليو|[أا]غسطس|سبتمبر|[أا]كتوبر|نوفمبر|ديسمبر',
  'ב?(?:ינואר|פברואר|מרץ|אפריל|מאי|יוני|יולי|אוגוסט|ספטמבר|אוקטובר|נובמבר|דצמבר)',
].join('|')})`;

/**
 * Short names of months that are also other words. They count only in front of a year, a full stop or the end of the
 * line.
 */
const SHORT_MONTH = String.raw`(?:gen|oca|sty|şub|lut|nis|kwi|maj|may|haz|cze|tem|lip|agu|ağu|sie|set|eyl|wrz|out|eki|paź|kas|lis|ara|des|gru|янв|февр?|мар|апр|авг|сент?|окт|нояб?|дек|січ|бер|вер|лист)(?=\.|\s+(?:de\s+)?20\d\d|\s*(?:[\n,(–-]|$))`;

/** Every written day begins with a number or with an English name. */
const DAY_START = /\d+(?::\d+)*|[ADFJMNOSTW][a-z]{2}/g;
const ENGLISH_NAMES: ReadonlySet<string> = new Set(
  'Mon Tue Wed Thu Fri Sat Sun Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec'.split(' '),
);
const canBegin = (text: string): boolean =>
  ENGLISH_NAMES.has(text) || text.length < 3 || (text.length === 4 && text.startsWith('20'));

/** The patterns of days, each list in the order in which it is tried. The first match counts. */
const IN_NUMBERS = [
  /\b\d{4}-\d{2}-\d{2}\b/y,
  // A full stop may follow and end the sentence, but not with more digits behind it.
  /(?<![\d.])\d{1,2}[./]\d{1,2}[./]\d{2,4}(?!\d|\.\d)/y,
  /(?:\d{4}[年년]\s?)?\d{1,2}[月월]\s?\d{1,2}[日일]/y,
  // The year first, or the Dutch and Czech forms.
  /(?<![\d./])20\d\d([./])\s?\d{1,2}\1\s?\d{1,2}(?!\d)/y,
  /(?<![\d-])\d{1,2}-\d{1,2}-20\d\d(?![\d-])/y,
  /(?<![\d.,])\d{1,2}\. \d{1,2}\. 20\d\d(?!\d)/y,
  // "12.03.", a date without its year.
  /(?<![\d.,])(?:[12]\d|3[01]|0?[1-9])\.(?:1[0-2]|0?[1-9])\.(?![\d.])/y,
];

const BEHIND_NUMBER = [
  new RegExp(String.raw`${ENGLISH_DAY}\s+${MONTH}(?:\s+\d{4})?`, 'y'),
  new RegExp(String.raw`\d{1,2}\s+${SLAVIC_MONTH}(?:\s+\d{4})?`, 'iuy'),
  // "12MAR27", as tickets have it.
  new RegExp(String.raw`(?<![A-Za-z\d])\d{1,2} ?(?:${CAPITAL_MONTH})(?: ?(?:20)?\d\d)?(?![A-Za-z\d:])`, 'y'),
  new RegExp(
    String.raw`(?<![.,])(?:[12]\d|3[01]|0?[1-9])(?:\.|er|º)?\s+(?:de\s+)?(?:${NAMED_MONTH}|${SHORT_MONTH})(?!\p{L})(?:\.?\s+(?:de\s+)?\d{4}(?!\d))?`,
    'iuy',
  ),
  // "12-Mar-2027", "2027. március 12.", and any name of a month beside a year.
  /(?<!\p{L})\d{1,2}([-/])\p{L}{3,9}\1(?:20)?\d\d(?!\d)/uy,
  /20\d\d\. \p{L}{3,10}\.? \d{1,2}(?!\d)/uy,
  /(?<![.,])\d{1,2}\.? \p{L}{3,10}\.? 20\d\d(?!\d)/uy,
];
const VIETNAMESE = [/\d{1,2}\s+(?:tháng|thg)\s+\d{1,2}(?:,?\s+(?:năm\s+)?\d{4})?/iy];

const WITH_NAME_FIRST = [
  new RegExp(
    String.raw`\b${WEEKDAY}\s+(?:${ENGLISH_DAY}\s+${MONTH}|${MONTH}\s+${ENGLISH_DAY})(?:,?\s+\d{4})?`,
    'y',
  ),
  new RegExp(String.raw`\b${MONTH}\s+${ENGLISH_DAY}(?:,?\s+\d{4})?`, 'y'),
];

const NEXT_WORD = /\d+(?:st|nd|rd|th|er|º)?[\s./-]*(?:(?:de|of)\s+)?(\p{L}{3,})/uy;

/**
 * The patterns that can match at `start`. Most numbers have nothing behind them that could make them a date, which
 * saves trying all patterns.
 */
function choosePatterns(text: string, start: number): readonly RegExp[] {
  if (!/\d/.test(text.charAt(start))) return WITH_NAME_FIRST;
  NEXT_WORD.lastIndex = start;
  const word = NEXT_WORD.exec(text)?.[1];
  if (!word) return IN_NUMBERS;
  return readMonth(word) ? BEHIND_NUMBER : /^th/i.test(word) ? VIETNAMESE : [];
}

/** A time of day. In "10:45 Amsterdam" the "am" belongs to the town. */
const TIME_PATTERN = /(?<![\d:])(?:2[0-3]|[01]?\d)[:h][0-5]\d(?:\s?[ap]\.?m(?!\p{L})\.?)?(?![\d:])/giu;

/** A day or a time of day that a text names. */
export interface Moment {
  kind: 'day' | 'time';
  /** As it is written. */
  text: string;
  start: number;
  end: number;
}

function readDay(text: string, start: number): string | undefined {
  for (const pattern of choosePatterns(text, start)) {
    pattern.lastIndex = start;
    // Behind the full name of a month, a full stop ends the sentence and is no part of the day.
    const day = pattern
      .exec(text)?.[0]
      .trim()
      .replace(/(\p{L}{5})\.$/u, '$1');
    if (day && !(/\p{L}/u.test(day) && parseLooseDate(day) === undefined)) return day;
  }
  return undefined;
}

export function listDays(text: string): Moment[] {
  const days: Moment[] = [];
  let done = 0;
  for (const { 0: first, index: start } of text.matchAll(DAY_START)) {
    const day = start >= done && canBegin(first) ? readDay(text, start) : undefined;
    if (!day) continue;
    done = start + day.length;
    // In a table the day of the week may stand on another line than the date.
    days.push({ kind: 'day', text: day.replace(/\n/g, ' '), start, end: done });
  }
  return days;
}

const listTimes = (text: string): Moment[] =>
  Array.from(text.matchAll(TIME_PATTERN), ({ 0: time, index }) => ({
    kind: 'time',
    text: time,
    start: index,
    end: index + time.length,
  }));

/** The days and times together, in the order of the text. */
export const listMoments = (text: string): Moment[] =>
  [...listDays(text), ...listTimes(text)].sort((a, b) => a.start - b.start);
