/*
 * Finds the links whose visible text is altered by a set of edits and returns further edits for
 * their `href`. Each link's text is compared before and after the edits, and `followText` decides
 * whether the target belongs to that text. The offsets refer to the unedited HTML, so the caller
 * can merge both lists and apply them together.
 */
import { getAttribute } from '@/html/characterReferences';
import { escapeHtml } from '@/html/escapeHtml';
import { MarkupReader } from '@/html/markup';
import { signatureHtmlToPlainText } from '../signatureText';
import { applyEdits, type Edit } from './edits';

/**
 * If a link shows its own target, a changed text changes the target too: the number on screen must be the one that is
 * dialled.
 */
export function followLinks(html: string, edits: readonly Edit[]): Edit[] {
  const changes: Edit[] = [];
  const reader = new MarkupReader(html);
  while (reader.next()) {
    if (reader.kind !== 'open' || reader.name !== 'a') continue;
    const place = reader.findAttribute('href');
    const target = getAttribute(reader, 'href');
    const end = reader.findClosing('a', reader.end);
    if (!place || !target || end === -1) continue;
    const before = signatureHtmlToPlainText(html.slice(reader.end, end));
    // Applies just the edits that lie within the link, so a word added behind `</a>` doesn't alter
    // its target.
    const after = signatureHtmlToPlainText(applyEdits(html, edits, reader.end, end));
    const followed = before === after ? target : followText(target, before, after);
    if (followed === target) continue;
    changes.push({ start: place.start, end: place.end, html: `href="${escapeHtml(followed)}"` });
  }
  return changes;
}

/**
 * Drops spaces and punctuation, so "+1 555 010 0199" equals the target `tel:+15550100199`.
 */
const getNumber = (text: string) => text.replace(/[^\d+]/g, '');
const getBareAddress = (text: string) =>
  text
    .replace(/^(?:https?:\/\/|mailto:)/i, '')
    .replace(/^www\./i, '')
    .replace(/\/$/, '');

function followText(target: string, before: string, after: string): string {
  if (/^tel:/i.test(target)) {
    // A link that shows a name or another number keeps its target, as does one whose new text has
    // no digits or plus sign.
    const isOwn = getNumber(target) === getNumber(before) && getNumber(after) !== '';
    return isOwn ? `tel:${getNumber(after)}` : target;
  }
  const address = getBareAddress(before);
  // The new text must look like an address, with a dot and no spaces: "Our page" leaves the target
  // alone.
  const isOwn = getBareAddress(target) === address && /^\S+\.\S+$/.test(after);
  return isOwn ? target.replace(address, () => getBareAddress(after)) : target;
}
