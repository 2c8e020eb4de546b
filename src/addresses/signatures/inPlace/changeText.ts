import { escapeHtml } from '@/html/escapeHtml';
import { signatureHtmlToPlainText } from '../signatureText';
import { applyEdits, type Edit } from './edits';
import { findReplacements } from './findReplacements';
import { followLinks } from './linkTargets';
import { type Line, readLines } from './signatureLines';

const PICTURE = /<(?:img|svg|table|hr)\b/i;

/**
 * Puts a changed text into a signature's HTML and keeps its pictures, links and colours. Null if that can't be done.
 */
export function changeText(html: string, text: string): string | null {
  const lines = readLines(html);
  const edits: Edit[] = [];
  const written = lines.map((line) => line.text);
  for (const { start, end, added } of findReplacements(written, text.trim().split('\n'))) {
    for (let index = start; index < Math.max(end, start + added.length); index++) {
      const line = index < end ? lines[index] : undefined;
      const replacement = added[index - start];
      if (line?.text.trim() && replacement?.trim()) {
        edits.push(...changeWords(line, replacement));
        continue;
      }
      if (line) edits.push(...removeLine(line, html));
      if (replacement === undefined) continue;
      const insertion = insertLine(lines.slice(0, Math.min(index, end)), replacement, html);
      if (!insertion) return null;
      edits.push(insertion);
    }
  }
  edits.sort((one, other) => one.start - other.start || one.end - other.end);
  const changed = applyEdits(
    html,
    [...edits, ...followLinks(html, edits)].sort((a, b) => a.start - b.start),
  );
  return hasText(changed, text, html) ? changed : null;
}

const listWords = (text: string) => text.match(/\s+|[^\s,;:|()]+|\S/g) ?? [];

function changeWords({ characters, text, lineEnd }: Line, replacement: string): Edit[] {
  const words = listWords(text);
  const places = [0];
  for (const word of words) places.push(places.at(-1)! + word.length);
  return findReplacements(words, listWords(replacement)).flatMap(({ start, end, added }) => {
    const html = escapeHtml(added.join(''));
    const [first, ...others] = characters.slice(places[start], places[end]);
    if (first) return [{ ...first, html }, ...others.map((character) => ({ ...character, html: '' }))];
    // A new word goes right before the next one, outside of a link or colour that ends after the last one.
    const next = characters[places[start]!] ?? lineEnd;
    const place = next?.start ?? characters.at(-1)!.end;
    return [{ start: place, end: place, html }];
  });
}

/** Also removes the paragraph or division around the line if it holds nothing else. */
function removeLine({ characters, lineEnd, start }: Line, html: string): Edit[] {
  const block = lineEnd?.block;
  if (block && block.start >= start && !PICTURE.test(html.slice(block.start, lineEnd.end))) {
    return [{ start: block.start, end: lineEnd.end, html: '' }];
  }
  const removed = lineEnd?.isBreak ? [...characters, lineEnd] : characters;
  return removed.map(({ start: from, end }) => ({ start: from, end, html: '' }));
}

/**
 * Adds a line that looks like the one before it. Null if that line ends only with a line feed, which HTML doesn't show.
 */
function insertLine(before: readonly Line[], text: string, html: string): Edit | null {
  const content = escapeHtml(text);
  const line = before.findLast(({ lineEnd, text: written }) => written !== '' || !lineEnd?.isBlank);
  if (!line) return { start: 0, end: 0, html: `<p>${content || '<br>'}</p>` };
  const { lineEnd } = line;
  if (!lineEnd) return { start: html.length, end: html.length, html: `<br>${content}` };
  const { block, end } = lineEnd;
  if (block && block.start < line.start)
    return { start: lineEnd.start, end: lineEnd.start, html: `<br>${content}` };
  if (block) {
    const opening = html.slice(block.start, block.end);
    return { start: end, end, html: `${opening}${content || '<br>'}${html.slice(lineEnd.start, end)}` };
  }
  return lineEnd.isBreak ? { start: end, end, html: `${content}<br>` } : null;
}

const listFilledLines = (text: string) =>
  text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)
    .join('\n');

/**
 * Whether the changed HTML shows the wanted text. Blank lines may differ, as they often come from the layout, unless
 * they were all that the user changed.
 */
function hasText(changed: string, text: string, before: string): boolean {
  const [shown, wanted] = [signatureHtmlToPlainText(changed), text.replace(/\n{3,}/g, '\n\n').trim()];
  if (shown === wanted) return true;
  const filled = listFilledLines(wanted);
  return listFilledLines(shown) === filled && listFilledLines(signatureHtmlToPlainText(before)) !== filled;
}
