import { decodeAttribute } from './characterReferences';

type Kind =
  | 'harmless'
  | 'address'
  | 'picture address'
  | 'picture addresses'
  | 'animated name'
  | 'name'
  /** To be removed: it runs a script, sends a request, or browsers read its name differently. */
  | 'dropped';

interface AttributeName {
  kind: Kind;
  /** The name in lower case. */
  name: string;
}

/** By the name as the message writes it. Messages repeat the same few names, so this saves most checks. */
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
// These report a click or a view to a server, without a visible picture.
learn('dropped', ['ping', 'attributionsrc']);
// Pictures that load when they come into view tell the sender how far the message was read.
learn('dropped', ['loading']);
// The reader doesn't want to write in the message.
learn('dropped', ['autofocus', 'contenteditable']);

const PROPER_NAME = /^[a-z_][a-z\d_:.-]*$/;

export function readAttributeName(written: string): AttributeName {
  const known = NAMES.get(written);
  if (known) return known;
  const name = written.toLowerCase();
  // `onclick`, `onbegin` and all handlers that browsers may add later.
  const isDropped = !PROPER_NAME.test(name) || /^on[a-z]/.test(name);
  const { kind } = (name !== written && NAMES.get(name)) || { kind: isDropped ? 'dropped' : 'harmless' };
  const found = { kind, name } as const;
  if (NAMES.size < MOST_NAMES) NAMES.set(written, found);
  return found;
}

const DANGEROUS_PREFIX = /^(?:javascript|vbscript|livescript|mocha|data:text\/html)/i;

/**
 * Most addresses begin like this, and are then harmless whatever follows. This also saves reading pictures of megabytes
 * in `data:` addresses.
 */
const HARMLESS_PREFIX = /^(?:https?:|mailto:|tel:|cid:|attachment:|data:image\/|#|\/)/i;
const PREFIX_LENGTH = 12;

/**
 * Reads the address as the browser does: with character references decoded, and without the blanks that the browser
 * ignores in a scheme.
 */
function isDangerousAddress(value: string): boolean {
  return DANGEROUS_PREFIX.test(decodeAttribute(value).replace(/[\0- ]+/g, ''));
}

/** An SVG animation can set an address or a handler in an element that had a clean one. */
const isAnimatedAddress = (value: string) => /^\s*(?:xlink:)?(?:href|on)/i.test(decodeAttribute(value));

/** The clean value of an attribute. `null`: the attribute must be removed. `undefined`: the value can stay. */
export function cleanValue(tagName: string, kind: Kind, html: string, start: number, end: number) {
  if (kind === 'harmless') return undefined;
  if (kind === 'dropped') return null;
  // `<img name="querySelector">` would replace the document's function of that name.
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

/** Escapes a value for double quotes. Its character references stay. */
export const quoteValue = (value: string): string =>
  value.includes('"') || value.includes('<') || value.includes('>')
    ? value.replace(/["<>]/g, (sign) => ESCAPED.get(sign)!)
    : value;
