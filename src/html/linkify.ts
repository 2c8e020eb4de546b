import { decodeText } from './characterReferences';
import { LINK_STYLE } from './linkStyle';
import { MarkupReader } from './markup';
import { TextChanges } from './textChanges';

const TOP_LEVEL_DOMAINS: ReadonlySet<string> = new Set(
  (
    'com org net io co ai app dev me info biz edu gov mil int eu us uk de fr it es nl be ch at se no fi dk pl cz pt ie ' +
    'ru ua by kz uz ge am az tr il ca mx br ar au nz jp cn kr in sg hk tw za ae tv cc gg to ly gl xyz online site store ' +
    'shop link page cloud tech news blog email mail'
  ).split(' '),
);

/** A quick check, since most texts contain no address. */
const HINT = /:\/\/|@|\.[a-z]{2}/i;

/** Characters that end an address: those of printed text, and of scripts that put no blank after them. */
const SIGNS = '“”„«»…、。〈-】！（），：；？';
/** An address also ends at brackets, quotation marks and blanks that are written as character references. */
const ADDRESS_PART = String.raw`[^\s<"&${SIGNS}]+|&(?!(?:[lg]t|quot|nbsp|[lrb]dquo|[lr]aquo|hellip|#34|#60|#62|#160);)`;
/** Mail applications wrap long addresses in front of a new part, so an address may go on in the next line. */
const WEB_ADDRESS = new RegExp(
  String.raw`https?:\/\/(?:${ADDRESS_PART}|\r?\n(?=(?:[/?#=%]|&(?![a-z#]))))+`,
  'iy',
);
const PATH = new RegExp(String.raw`\/(?:${ADDRESS_PART})*`, 'y');

/** Letters other than the English ones. Without them "müller.de" would become a link to "ller.de". */
const LETTERS = String.raw`\u00c0-\u052f\u1e00-\u1eff`;
/**
 * The characters of host names and mailbox names. A word is matched as a whole, so that no character is read twice.
 */
const WORD = new RegExp(String.raw`[\w.%+\-${LETTERS}]+`, 'g');
const LABEL = new RegExp(String.raw`^[a-z\d\-${LETTERS}]+$`, 'i');
const MAIL_HOST = new RegExp(String.raw`@(?:[a-z\d\-${LETTERS}]*\.)+[a-z]{2,}`, 'iy');
const REFERENCE_BEFORE = /&[#\w]+;$/;
const LONGEST_REFERENCE = 12;

/** Turns the addresses in a message's text into links. */
export function linkifyPlainTextUrls(html: string): string {
  if (!HINT.test(html)) return html;
  const reader = new MarkupReader(html);
  const changes = new TextChanges(html);
  let anchors = 0;
  let textStart = 0;
  const linkify = (end: number) => {
    if (!anchors && textStart < end) linkifyText(html.slice(textStart, end), textStart, changes);
  };
  while (reader.next()) {
    linkify(reader.start);
    textStart = reader.end;
    if (reader.name === 'a') anchors = reader.kind === 'open' ? anchors + 1 : Math.max(0, anchors - 1);
    // The content of elements such as `style` is no text of the message.
    if (reader.rawTextEnd !== -1) textStart = reader.rawTextEnd;
  }
  linkify(html.length);
  return changes.finish();
}

function linkifyText(text: string, offset: number, changes: TextChanges) {
  if (!HINT.test(text)) return;
  WORD.lastIndex = 0;
  for (let word = WORD.exec(text); word; word = WORD.exec(text)) {
    const address = readWebAddress(text, word) ?? readMailAddress(text, word) ?? readHost(text, word);
    if (!address || isCutOff(text, address[0])) continue;
    const [start, end] = address;
    changes.replace(offset + start, offset + end, writeLink(text.slice(start, end)));
    WORD.lastIndex = end;
  }
}

/** Whether the address is only the rest of a name: in "m&uuml;ller.de", "ller.de" is no address. */
function isCutOff(text: string, start: number): boolean {
  if (text[start - 1] !== ';') return false;
  const [reference = ''] =
    REFERENCE_BEFORE.exec(text.slice(Math.max(0, start - LONGEST_REFERENCE), start)) ?? [];
  return /\p{L}/u.test(decodeText(reference).slice(0, 1));
}

type Span = [start: number, end: number];

function matchAt(pattern: RegExp, text: string, place: number): number | undefined {
  pattern.lastIndex = place;
  return pattern.test(text) ? pattern.lastIndex : undefined;
}

function readWebAddress(text: string, { 0: word, index }: RegExpExecArray): Span | undefined {
  const scheme = /https?$/i.exec(word.slice(-5));
  if (!scheme) return undefined;
  const start = index + word.length - scheme[0].length;
  const end = matchAt(WEB_ADDRESS, text, start);
  return end === undefined ? undefined : [start, end];
}

function readMailAddress(text: string, { 0: word, index }: RegExpExecArray): Span | undefined {
  const end = matchAt(MAIL_HOST, text, index + word.length);
  return end === undefined ? undefined : [index, end];
}

/**
 * Finds `www.` with any name, or a name with a well-known top-level domain. Reads from the end of the word, where a
 * sentence may have ended too.
 */
function readHost(text: string, { 0: word, index }: RegExpExecArray): Span | undefined {
  // Without the lookbehind, the pattern would start again at each dot of a long row of dots.
  const name = word.replace(/(?<!\.)\.+$/, '');
  const labels = name.split('.');
  let first = labels.length;
  while (first > 0 && LABEL.test(labels[first - 1]!)) first--;
  const host = labels.slice(first).join('.').replace(/^-+/, '');
  const count = labels.length - first;
  const domain = labels.at(-1)!;
  // A blank is missing, as in "It is done.In May we go".
  const isSentence = /^[A-Z][a-z]/.test(domain) && !/^[A-Z]/.test(labels.at(-2) ?? '');
  const isKnown = count > 1 && !isSentence && TOP_LEVEL_DOMAINS.has(domain.toLowerCase());
  if (!isKnown && !(count > 2 && /^www\./i.test(host))) return undefined;
  const end = index + name.length;
  return [end - host.length, (name === word && matchAt(PATH, text, end)) || end];
}

function writeLink(address: string): string {
  const text = address.slice(0, findSentenceEnd(address));
  const target = text.replace(/\s+/g, '');
  const scheme = target.includes('@') ? 'mailto:' : 'https://';
  const href = /^https?:\/\//i.test(target) ? target : scheme + target;
  const shown = text.replace(/\r?\n/g, '<br/>');
  return `<a href="${href}" style="${LINK_STYLE}">${shown}</a>${address.slice(text.length)}`;
}

/**
 * Punctuation at the end belongs to the sentence. Exceptions: the semicolon of a character reference, and a bracket
 * that opens within the address.
 */
function findSentenceEnd(address: string): number {
  let end = address.length;
  let openBrackets = address.split('(').length - address.split(')').length;
  while (end > 0 && '),.;!?'.includes(address[end - 1]!)) {
    if (address[end - 1] === ';' && /&[\w#]+;$/.test(address.slice(Math.max(0, end - 12), end))) break;
    if (address[end - 1] === ')' && openBrackets++ >= 0) break;
    end--;
  }
  return end;
}
