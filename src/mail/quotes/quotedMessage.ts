import { getAttribute } from '@/html/characterReferences';
import { escapeHtml } from '@/html/escapeHtml';
import { MarkupReader } from '@/html/markup';
import { processHtmlForEmail } from '@/html/quotedHtml';
import { TextChanges } from '@/html/textChanges';
import { normalizeSubject } from '@/mail/bodies/messagePreview';
import type { Person } from '@/mail/records';
import { stripTrackingPixels } from '@/mailSafety/trackers';

/** Writes the quote of a reply, and the message inside a forwarded one. Other mail programs read this markup too. */

export interface QuotedReply {
  from: Partial<Person>;
  /** The date as the service sends it. */
  date: string;
  html?: string;
}

export interface QuotedForward extends QuotedReply {
  to?: readonly Partial<Person>[];
  subject?: string;
}

const UNKNOWN_SENDER = 'sender@unknown.example';
const UNKNOWN_RECIPIENT = 'recipient@unknown.example';
const FORWARD_HEAD = '---------- Forwarded message ---------';
const NOT_DISPLAYED = '<p>Original message content could not be displayed</p>';

const DAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];
const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

/** For example "Tue, Mar 5, 2024 at 3:07 PM". Without a valid date it returns the current time. */
export function safeFormatDate(text: string): string {
  const date = new Date(text);
  if (Number.isNaN(date.getTime())) return new Date().toLocaleString();
  const hours = date.getHours();
  const day = `${DAYS[date.getDay()]}, ${MONTHS[date.getMonth()]} ${date.getDate()}, ${date.getFullYear()}`;
  const minutes = String(date.getMinutes()).padStart(2, '0');
  return `${day} at ${hours % 12 || 12}:${minutes} ${hours < 12 ? 'AM' : 'PM'}`;
}

/** The body of a message as it is quoted: cleaned and without trackers. */
export const quoteBody = (html = ''): string => processHtmlForEmail(stripTrackingPixels(html).html).trim();

/** Replaces pictures by their alternative texts, except those whose address `isKept` accepts. */
export function describePictures(html: string, isKept: (source: string) => boolean): string {
  const reader = new MarkupReader(html);
  const changes = new TextChanges(html);
  while (reader.next()) {
    if (reader.kind !== 'open' || reader.name !== 'img') continue;
    if (isKept(getAttribute(reader, 'src')?.trim() ?? '')) continue;
    const words = getAttribute(reader, 'alt')?.trim();
    changes.replace(reader.start, reader.end, words ? `[${escapeHtml(words)}]` : '');
  }
  return changes.finish();
}

const isFileOfLetter = (source: string) => /^(?:attachment|cid):/i.test(source);

const writeAddress = (address: string | undefined, fallback: string) =>
  `&lt;${escapeHtml(address || fallback)}&gt;`;

export function writeAttribution({ from, date }: QuotedReply): string {
  const name = from.name ? `${escapeHtml(from.name)} ` : '';
  return `On ${safeFormatDate(date)}\n${name}${writeAddress(from.address, UNKNOWN_SENDER)}\nwrote:`;
}

/** The lines above a forwarded message. */
export function writeForwardLines({ from, date, subject, to = [] }: QuotedForward): string {
  const sender = `<strong dir="auto">${escapeHtml(from.name ?? '')}</strong>`;
  const recipients = to.map(({ name, address }) => {
    const shown = name && name !== address ? escapeHtml(name) : '';
    return `${shown} ${writeAddress(address, UNKNOWN_RECIPIENT)}`;
  });
  return [
    FORWARD_HEAD,
    `From: ${sender} <span dir="auto">${writeAddress(from.address, UNKNOWN_SENDER)}</span>`,
    `Date: ${safeFormatDate(date)}`,
    `Subject: ${escapeHtml(normalizeSubject(subject))}`,
    `To: ${recipients.join(', ')}`,
  ].join('<br/>\n');
}

/** Whether the quote was written by `mobileGenerateBlockquote`, for a reply. Otherwise it is a forwarded message. */
export const isAnswered = (quoteHtml: string): boolean => quoteHtml.startsWith('<div class="gmail_quote">');

/** The quote of a reply. It has no files, so pictures that are attachments are left out. */
export function mobileGenerateBlockquote(reply: QuotedReply): string {
  try {
    return `<div class="gmail_quote">
<div dir="ltr" class="gmail_attr">${writeAttribution(reply)}</div>
<blockquote class="gmail_quote" style="margin:0px 0px 0px 0.8ex;border-left:1px solid rgb(204,204,204);padding-left:1ex">
<div dir="ltr">${describePictures(quoteBody(reply.html), (source) => !isFileOfLetter(source))}</div>
</blockquote>
</div>`;
  } catch (error) {
    console.error('Error generating blockquote:', error);
    return `<blockquote style="margin:0px 0px 0px 0.8ex;border-left:1px solid #ccc;padding-left:1ex">${NOT_DISPLAYED}</blockquote>`;
  }
}

export function mobileGenerateForward(forward: QuotedForward): string {
  try {
    return `<br/><br/><div dir="ltr">
${writeForwardLines(forward)}<br/><br/>
${quoteBody(forward.html)}
</div>`;
  } catch (error) {
    console.error('Error generating forward:', error);
    return `<br/><br/><div dir="ltr">${FORWARD_HEAD}<br/>${NOT_DISPLAYED}</div>`;
  }
}
