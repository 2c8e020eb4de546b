import { MarkupReader } from './markup';
import { decodeText } from './references';
import { TextChanges } from './textChanges';

const LINK_STYLE = 'color:#5383EC;text-decoration:underline;';

const TOP_LEVEL_DOMAINS: ReadonlySet<string> = new Set(
  (
    'com org net io co ai app dev me info biz edu gov mil int eu us uk de fr it es nl be ch at se no fi dk pl cz pt ie ' +
    'ru ua by kz uz ge am az tr il ca mx br ar au nz jp cn kr in sg hk tw za ae tv cc gg to ly gl xyz online site store ' +
    'shop link page cloud tech news blog email mail'
  ).split(' '),
);

/** Most texts hold no address at all. */
const HINT = /:\/\/|@|\.[a-z]{2}/i;

/** Signs that no address holds as they are: those of printed text, and of scripts that put no blank behind them. */
const SIGNS = '“”„«»…、。〈-】！（），：；？';
/** What ends an address even where it is written as a reference: brackets, quotation marks and blanks. */
const ADDRESS_PART = String.raw`[^\s<"&${SIGNS}]+|&(?!(?:[lg]t|quot|nbsp|[lrb]dquo|[lr]aquo|hellip|#34|#60|#62|#160);)`;
/** Long addresses are broken where a new part begins. */
const WEB_ADDRESS = new RegExp(
  String.raw`https?:\/\/(?:${ADDRESS_PART}|\r?\n(?=(?:[/?#=%]|&(?![a-z#]))))+`,
  'iy',
);
const PATH = new RegExp(String.raw`\/(?:${ADDRESS_PART})*`, 'y');

/** Letters beyond the English ones: without them "müller.de" would lead to a stranger's "ller.de". */
const LETTERS = String.raw`\u00c0-\u052f\u1e00-\u1eff`;
/** All letters that a host or a mailbox can have, matched as one word. The search never starts twice in the same word. */
const WORD = new RegExp(String.raw`[\w.%+\-${LETTERS}]+`, 'g');
const LABEL = new RegExp(String.raw`^[a-z\d\-${LETTERS}]+$`, 'i');
const MAIL_HOST = new RegExp(String.raw`@(?:[a-z\d\-${LETTERS}]*\.)+[a-z]{2,}`, 'iy');
const REFERENCE_BEFORE = /&[#\w]+;$/;
const LONGEST_REFERENCE = 12;

/** Makes links of the addresses that stand in the text of a message. */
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
    // Styles and the like: what follows is no text of the message.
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

/** In "m&uuml;ller.de", "ller.de" is no address. */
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

/** `www.` and any name, or a name that ends in a well-known domain; from its end, where a sentence may have ended too. */
function readHost(text: string, { 0: word, index }: RegExpExecArray): Span | undefined {
  // Without the lookbehind, the pattern would start again at each dot of a long row of dots.
  const name = word.replace(/(?<!\.)\.+$/, '');
  const labels = name.split('.');
  let first = labels.length;
  while (first > 0 && LABEL.test(labels[first - 1]!)) first--;
  const host = labels.slice(first).join('.').replace(/^-+/, '');
  const count = labels.length - first;
  const domain = labels.at(-1)!;
  // "It is done.In May we go" lacks a blank.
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

/** Punctuation at the end belongs to the sentence, but for the semicolon of a reference and a bracket that the address opened. */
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
