import { decodeText } from '@/html/characterReferences';

/** Recognises the lines above a quoted or a forwarded message. Lines are given as they are written in the HTML. */

/** White space and invisible characters. */
const UNSEEN_SIGNS = String.raw`\s\u00ad\u061c\u200b-\u200f\u202a-\u202e\u2060-\u2069\ufeff`;
export const UNSEEN = `(?:[${UNSEEN_SIGNS}]|&(?:nbsp|zwnj|zwj|shy|#160|#8203|#8204|#xa0);)*`;

/** The greatest length of an attribution, in characters. Longer texts are the sender's own. */
export const LONGEST_ATTRIBUTION = 300;
/** How an attribution such as "On Monday Ann wrote:" ends in any language. */
export const ATTRIBUTION_END = new RegExp(`(?:[:：]|-{3})${UNSEEN}$`, 'i');
export const ATTRIBUTION_DATE = /(?<!\d)(?:19|20)\d\d(?!\d)|\d[./-]\s?\d{1,2}[./-]\s?\d\d/;
const ADDRESS = /&(?:lt|#60);[^\s&]{1,200}@/;
const IN_ENGLISH = /^\s*On\s.*\swrote\s?:/s;

/**
 * Whether the last of these lines are an attribution. "The code for the door:" isn't one, because it has neither a
 * writer nor a date.
 */
export function endWithAttribution(lines: readonly string[]): boolean {
  if (!ATTRIBUTION_END.test(lines.at(-1) ?? '')) return false;
  return lines.some((_, first) => {
    const text = lines.slice(first).join(' ');
    const tellsWho = IN_ENGLISH.test(text) || (ADDRESS.test(text) && ATTRIBUTION_DATE.test(text));
    return tellsWho && text.length <= LONGEST_ATTRIBUTION;
  });
}

const DRAWN_LINE = /^\s*[-=]{5}/;
/** "From:", in any language. */
export const LABEL = /^[^\s:：]{1,30}(?:\s[^\s:：]{1,30}){0,2}\s?[:：]/;
const FEWEST_LABELS = 3;

/** Words in the line above a forwarded message. The line above an answered one has none of them. */
export const FORWARDED = new RegExp(
  [
    'forward|weitergeleitet|transf[eé]r|r[eé]exp[eé]di|reenvia|encaminhad|inoltrat|doorgestuurd|vidarebef|videresend',
    'välitetty|przekaz|přepos|prepos|továbbít|redirecționat|iletilen|yönlendir|diteruskan|chuyển tiếp',
    'пересла|пересил|переадрес|προωθ|הועבר|توجيه|転送|转发|轉寄|전달',
  ].join('|'),
  'i',
);
/** "Begin forwarded message:" alone in its line. An attribution would also name a date or an address. */
const ANNOUNCEMENT = /^[^:：@\d]{2,80}[:：]$/;

const isAnnouncement = (line: string) => {
  const text = decodeText(line).trim();
  return ANNOUNCEMENT.test(text) && FORWARDED.test(text);
};

/**
 * Whether these lines stand above a forwarded message: a row of dashes, "Begin forwarded message:", or "From:",
 * "Subject:" and so on.
 */
export const areForwardHead = (lines: readonly string[]): boolean =>
  DRAWN_LINE.test(lines[0] ?? '') ||
  lines.some(isAnnouncement) ||
  lines.filter((line) => LABEL.test(line.trim())).length >= FEWEST_LABELS;
