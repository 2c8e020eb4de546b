import { decodeAttribute } from './references';

type Kind =
  | 'harmless'
  | 'address'
  | 'picture address'
  | 'picture addresses'
  | 'animated name'
  | 'name'
  /** Runs something, asks for something, or has a name that browsers don't agree on. */
  | 'dropped';

export interface AttributeName {
  kind: Kind;
  /** As we write it. */
  name: string;
}

/** By the names as they are written: nearly all of them come again and again. */
const NAMES = new Map<string, AttributeName>();
const MOST_NAMES = 1000;
const learn = (kind: Kind, names: readonly string[]) => {
  for (const name of names) NAMES.set(name, { kind, name });
};
learn('address', ['href', 'action', 'formaction', 'xlink:href', 'data', 'poster']);
learn('picture address', ['src', 'background']);
learn('picture addresses', ['srcset']);
learn('animated name', ['attributename']);
learn('name', ['name']);
// They tell somebody of a press or a look, without a picture to be seen.
learn('dropped', ['ping', 'attributionsrc']);
// Pictures that are fetched as they come into sight tell how far somebody reads.
learn('dropped', ['loading']);
// Who opens a letter doesn't wish to write in it.
learn('dropped', ['autofocus', 'contenteditable']);

const PROPER_NAME = /^[a-z_][a-z\d_:.-]*$/;

export function readAttributeName(written: string): AttributeName {
  const known = NAMES.get(written);
  if (known) return known;
  const name = written.toLowerCase();
  // `onclick`, `onbegin` and whatever a browser may bring next.
  const isDropped = !PROPER_NAME.test(name) || /^on[a-z]/.test(name);
  const { kind } = (name !== written && NAMES.get(name)) || { kind: isDropped ? 'dropped' : 'harmless' };
  const found = { kind, name } as const;
  if (NAMES.size < MOST_NAMES) NAMES.set(written, found);
  return found;
}

const DANGEROUS_PREFIX = /^(?:javascript|vbscript|livescript|mocha|data:text\/html)/i;

/** Most addresses begin so, and then nothing that follows can change what they are: pictures of megabytes among them. */
const HARMLESS_PREFIX = /^(?:https?:|mailto:|tel:|cid:|attachment:|data:image\/|#|\/)/i;
const PREFIX_LENGTH = 12;

/** Judged as the browser will read it: with references decoded, and without the blanks that it takes out of a scheme. */
function isDangerousAddress(value: string): boolean {
  return DANGEROUS_PREFIX.test(decodeAttribute(value).replace(/[\0- ]+/g, ''));
}

/** An SVG animation can write an address or a handler into an element that had a clean one. */
const isAnimatedAddress = (value: string) => /^\s*(?:xlink:)?(?:href|on)/i.test(decodeAttribute(value));

/**
 * What an attribute's value has to be in clean mail: another one, `null` for an attribute that has to go, or `undefined`
 * when it can stay as it is.
 */
export function cleanValue(tagName: string, kind: Kind, html: string, start: number, end: number) {
  if (kind === 'harmless') return undefined;
  if (kind === 'dropped') return null;
  // `<img name="querySelector">` would stand in the place of the document's function of that name.
  if (kind === 'name') return tagName === 'img' || tagName === 'image' ? null : undefined;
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

const ESCAPED = new Map([
  ['"', '&quot;'],
  ['<', '&lt;'],
  ['>', '&gt;'],
]);

/** A value as it stands in a tag, for double quotes: its references stay what they are. */
export const quoteValue = (value: string): string =>
  value.includes('"') || value.includes('<') || value.includes('>')
    ? value.replace(/["<>]/g, (sign) => ESCAPED.get(sign)!)
    : value;
