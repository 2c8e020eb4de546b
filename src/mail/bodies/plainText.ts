import { decodeText } from '@/html/characterReferences';
import { createLookahead, MarkupReader } from '@/html/markup';
import { TextChanges } from '@/html/textChanges';

const UNREAD_ELEMENTS: ReadonlySet<string> = new Set(['style', 'script', 'head', 'blockquote']);

/** The text of a message without its quote, for the service's writing and reading tools. */
export function stripHtml(html: string): string {
  try {
    const reader = new MarkupReader(html);
    let text = '';
    let done = 0;
    while (reader.next()) {
      text += html.slice(done, reader.start) + getBreak(reader);
      done = reader.end;
      if (reader.kind !== 'open' || !UNREAD_ELEMENTS.has(reader.name)) continue;
      const closing = reader.findClosing(reader.name, done);
      if (closing === -1) continue;
      reader.skipTo(closing);
      done = closing;
    }
    return decodeText((text + html.slice(done)).replace(/&nbsp;/g, ' ').replace(/&amp;/g, '&'))
      .replace(/[^\S\n]+/g, ' ')
      .replace(/\n\s+/g, '\n')
      .trim();
  } catch (error) {
    console.error('Error stripping HTML:', error);
    return html;
  }
}

function getBreak({ kind, name, attributeCount }: MarkupReader): string {
  if (kind === 'comment') return '';
  const isBreak = kind === 'open' ? name === 'br' && !attributeCount : name === 'p' || name === 'div';
  return isBreak ? '\n' : ' ';
}

/** Scripts without blanks between words. Two of their characters count as one word. */
const UNPARTED_WORD =
  /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}ー\p{Script=Thai}\p{Script=Lao}\p{Script=Khmer}\p{Script=Myanmar}]{2}/gu;

/** Counts the words that the sender wrote. They decide whether the message is long enough for a summary. */
export function countCleanWords(text = ''): number {
  const own = text
    .replace(/Sent from 🔒 Vorlix Mail[^\n]*(?:\n|$)/gi, '')
    .split('\n')
    .filter((line) => !isAttribution(line))
    .join('\n');
  return removeBracketedAddresses(own)
    .replace(/[<>[\]]/g, '')
    .replace(UNPARTED_WORD, '$& ')
    .split(/\s+/)
    .filter(Boolean).length;
}

function isAttribution(line: string): boolean {
  const [start, end] = [line.slice(0, 3), line.trimEnd().slice(-8)].map((part) => part.toLowerCase());
  return start === 'on ' && end === '> wrote:' && line.includes('<');
}

/** In plain text, the address of a link follows it in brackets. */
function removeBracketedAddresses(text: string): string {
  const changes = new TextChanges(text);
  const findEnd = createLookahead((from) => text.indexOf(']', from));
  const findLineEnd = createLookahead((from) => text.indexOf('\n', from));
  let done = 0;
  for (const { index } of text.matchAll(/\[https?:\/\//gi)) {
    const end = findEnd(index);
    const lineEnd = findLineEnd(index);
    if (index < done || end === -1 || (lineEnd !== -1 && lineEnd < end)) continue;
    changes.replace(index, end + 1, '');
    done = end + 1;
  }
  return changes.finish();
}
