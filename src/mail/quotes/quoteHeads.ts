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

/** Whether these lines stand above a forwarded message: a row of dashes, or "From:", "Subject:" and so on. */
export const areForwardHead = (lines: readonly string[]): boolean =>
  DRAWN_LINE.test(lines[0] ?? '') || lines.filter((line) => LABEL.test(line.trim())).length >= FEWEST_LABELS;
