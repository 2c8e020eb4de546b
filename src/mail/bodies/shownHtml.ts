import { getAttribute } from '@/html/characterReferences';
import { htmlToPlainText } from '@/html/htmlText';
import { MarkupReader } from '@/html/markup';
import type { FullMessage } from '@/mail/records';
import { stripTrackingPixels } from '@/mailSafety/trackers';
import { prepareMobileMessageHtml } from './messageBody';

const PICTURES: ReadonlySet<string> = new Set(['img', 'image', 'picture', 'svg', 'video']);

const holdsPicture = (tag: MarkupReader) =>
  PICTURES.has(tag.name) ||
  tag.findAttribute('background') !== undefined ||
  /url\(/i.test(getAttribute(tag, 'style') ?? '');

/** Whether the HTML has any text, or a picture that isn't a tracker. */
function showsSomething(html: string): boolean {
  if (htmlToPlainText(html, 1)) return true;
  const reader = new MarkupReader(stripTrackingPixels(html).html);
  while (reader.next()) if (reader.kind === 'open' && holdsPicture(reader)) return true;
  return false;
}

/**
 * The HTML of a message. Empty if the message must be read as plain text, because its HTML shows nothing: some senders
 * put only empty elements or a tracker into it. The plain text of a sealed message holds no words.
 */
export function getShownHtml({ html, text, encryptionType }: FullMessage): string {
  const all = prepareMobileMessageHtml(html);
  const isSealed = encryptionType === 'v2v' || encryptionType === 'password';
  const hasWords = !isSealed && /\S/.test(text ?? '');
  return hasWords && !showsSomething(all) ? '' : all;
}
