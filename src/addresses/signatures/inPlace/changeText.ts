import { escapeHtml } from '@/html/escapeHtml';
import { signatureHtmlToPlainText } from '../signatureText';
import { applyEdits, type Edit } from './edits';
import { findReplacements } from './findReplacements';
import { followLinks } from './linkTargets';
import { type Line, readLines } from './signatureLines';

const PICTURE = /<(?:img|svg|table|hr)\b/i;

/** Writes a new text into a signature and leaves everything else of it as it is. Null when that can't be done. */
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

function changeWords({ letters, text, lineEnd }: Line, replacement: string): Edit[] {
  const words = listWords(text);
  const places = [0];
  for (const word of words) places.push(places.at(-1)! + word.length);
  return findReplacements(words, listWords(replacement)).flatMap(({ start, end, added }) => {
    const html = escapeHtml(added.join(''));
    const [first, ...others] = letters.slice(places[start], places[end]);
    if (first) return [{ ...first, html }, ...others.map((letter) => ({ ...letter, html: '' }))];
    // A new word goes behind the one before it, and out of the link or colour that ends there.
    const next = letters[places[start]!] ?? lineEnd;
    const place = next?.start ?? letters.at(-1)!.end;
    return [{ start: place, end: place, html }];
  });
}

/** With the element that holds nothing else. */
function removeLine({ letters, lineEnd, start }: Line, html: string): Edit[] {
  const block = lineEnd?.block;
  if (block && block.start >= start && !PICTURE.test(html.slice(block.start, lineEnd.end))) {
    return [{ start: block.start, end: lineEnd.end, html: '' }];
  }
  const removed = lineEnd?.isBreak ? [...letters, lineEnd] : letters;
  return removed.map(({ start: from, end }) => ({ start: from, end, html: '' }));
}

/** Looks like the line before it. Null where the text alone shows a line's end, and the HTML has none. */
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

/** Blank lines belong to the layout: they may differ, unless nothing else was changed. */
function hasText(changed: string, text: string, before: string): boolean {
  const [shown, wanted] = [signatureHtmlToPlainText(changed), text.replace(/\n{3,}/g, '\n\n').trim()];
  if (shown === wanted) return true;
  const filled = listFilledLines(wanted);
  return listFilledLines(shown) === filled && listFilledLines(signatureHtmlToPlainText(before)) !== filled;
}
