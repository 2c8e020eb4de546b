import { decodeAttribute } from './references';

type Kind = 'address' | 'picture address' | 'picture addresses' | 'animated name' | 'name';

const KINDS = new Map<string, Kind>([
  ['href', 'address'],
  ['src', 'picture address'],
  ['action', 'address'],
  ['formaction', 'address'],
  ['background', 'picture address'],
  ['xlink:href', 'address'],
  ['data', 'address'],
  ['poster', 'address'],
  ['srcset', 'picture addresses'],
  ['attributename', 'animated name'],
  ['name', 'name'],
]);

const DANGEROUS_PREFIX = /^(?:javascript|vbscript|livescript|mocha|data:text\/html)/i;

/** Most addresses begin so, and then nothing that follows can change what they are: pictures of megabytes among them. */
const HARMLESS_PREFIX = /^(?:https?:|mailto:|tel:|cid:|attachment:|data:image\/|#|\/)/i;
const PREFIX_LENGTH = 12;

/** Judged as the browser will read it: with references decoded, and without the blanks that it takes out of a scheme. */
function isDangerousAddress(value: string): boolean {
  return DANGEROUS_PREFIX.test(decodeAttribute(value).replace(/[\0- ]+/g, ''));
}

/** `onclick`, `onbegin` and whatever a browser may bring next. */
const isEventHandler = (name: string) => name.charCodeAt(0) === 111 && /^on[a-z]/.test(name);

/** Whether an attribute of that name can stay whatever its value is. */
export const isHarmless = (name: string) => !KINDS.has(name) && !isEventHandler(name);

/** An SVG animation can write an address or a handler into an element that had a clean one. */
const isAnimatedAddress = (value: string) => /^\s*(?:xlink:)?(?:href|on)/i.test(decodeAttribute(value));

/**
 * What an attribute's value has to be in clean mail: another one, `null` for an attribute that has to go, or `undefined`
 * when it can stay as it is.
 */
export function cleanValue(tagName: string, name: string, html: string, start: number, end: number) {
  const kind = KINDS.get(name);
  if (!kind) return isEventHandler(name) ? null : undefined;
  // `<img name="querySelector">` would stand in the place of the document's function of that name.
  if (kind === 'name') return tagName === 'img' ? null : undefined;
  if (start === end) return undefined;
  if (kind === 'picture address' && html.startsWith('//', start)) return `https:${html.slice(start, end)}`;
  if (kind === 'picture addresses') return secureCandidates(html.slice(start, end));
  if (kind === 'animated name') return isAnimatedAddress(html.slice(start, end)) ? '#' : undefined;
  if (HARMLESS_PREFIX.test(html.slice(start, Math.min(start + PREFIX_LENGTH, end)))) return undefined;
  return isDangerousAddress(html.slice(start, end)) ? '#' : undefined;
}

function secureCandidates(value: string): string | undefined {
  return value.includes('//') ? value.replace(/(^\s*|,\s*)\/\//g, '$1https://') : undefined;
}
