import * as v from 'valibot';
import { escapePlainText } from '@/html/escapeHtml';
import { prepareMobileMessageHtml } from '@/mail/bodies/messageBody';
import { getShownHtml } from '@/mail/bodies/shownHtml';
import { keepTextDirection } from '@/mail/bodies/textDirection';
import { getSenderName, toPeople } from '@/mail/people/people';
import type { FullMessage, MessageAttachment, MessageRow, Person } from '@/mail/records';
import { nameInlineImages } from '../html/inlineImages';

/** What is known of a message before its text is loaded or decrypted. */
export interface Envelope {
  from: Person;
  to: Person[];
  cc: Person[];
  bcc: Person[];
  subject: string;
  date: string;
}

/** A message as the reader shows it: the envelope with the text, which may have been decrypted. */
export interface EmailDetails extends Envelope {
  id: string;
  /** The plain text that the service delivered, never a decrypted one. */
  body: string;
  html: string;
  attachments: readonly MessageAttachment[];
}

/** The record was written by the sender's program: fields of another type count as missing. */
const optional = <Schema extends v.GenericSchema>(schema: Schema) =>
  v.fallback(v.optional(schema), undefined);
const PeopleSchema = v.array(v.object({ name: v.fallback(v.string(), ''), address: v.string() }));
const DecryptedMessageRecordSchema = v.object({
  html: v.union([v.pipe(v.string(), v.minLength(1)), v.array(v.string())]),
  to: optional(PeopleSchema),
  cc: optional(PeopleSchema),
  bcc: optional(PeopleSchema),
  subject: optional(v.string()),
  date: optional(v.string()),
  attachments: optional(
    v.array(
      v.object({
        id: v.string(),
        filename: v.string(),
        size: v.fallback(v.number(), 0),
        contentType: v.fallback(v.string(), ''),
        disposition: optional(v.picklist(['attachment', 'inline'])),
        cid: optional(v.string()),
        content: optional(v.string()),
      }),
    ),
  ),
});

/** The decrypted content of a message that is protected by a password. */
export type DecryptedMessageRecord = v.InferOutput<typeof DecryptedMessageRecordSchema>;

function parseRecord(content: string): DecryptedMessageRecord | null {
  try {
    const parsed = v.safeParse(DecryptedMessageRecordSchema, JSON.parse(content));
    return parsed.success ? keepTextDirection(parsed.output) : null;
  } catch {
    return null;
  }
}

const NO_ATTACHMENTS: readonly MessageAttachment[] = [];

const isBlank = (text: string) => !/\S/.test(text);

/** Plain text as HTML that keeps its lines. Each line gets the writing direction of its own script. */
export const buildPlainTextHtml = (text: string): string =>
  `<div style="white-space: pre-wrap; unicode-bidi: plaintext;">${escapePlainText(text)}</div>`;

function chooseHtml(message: FullMessage, content: string | null, record: DecryptedMessageRecord | null) {
  if (content) {
    const html = record ? prepareMobileMessageHtml(record.html) : content;
    return isBlank(html) ? buildPlainTextHtml(content) : html;
  }
  const html = getShownHtml(message);
  return html || !message.text || isBlank(message.text) ? html : buildPlainTextHtml(message.text);
}

/**
 * The sender always comes from the service. The decrypted record was written by the sender, who could pretend to be
 * someone else.
 */
export function readEnvelope(message: MessageRow, record?: DecryptedMessageRecord | null): Envelope {
  const { from } = message;
  return {
    from: { name: getSenderName(from ?? {}), address: from?.address ?? '' },
    to: toPeople(record?.to ?? message.to),
    cc: toPeople(record?.cc ?? message.cc),
    bcc: toPeople(record?.bcc ?? message.bcc),
    subject: record?.subject || message.subject || '(No subject)',
    date: record?.date || message.date,
  };
}

/** Returns null for sealed mail that hasn't been decrypted. */
export function buildEmailDetailsFromMessage(
  message: FullMessage,
  decryptedContent: string | null,
): EmailDetails | null {
  const isSealed = message.encryptionType === 'v2v' || message.encryptionType === 'password';
  if (isSealed && !decryptedContent) return null;
  const record = decryptedContent ? parseRecord(decryptedContent) : null;
  const html = chooseHtml(message, decryptedContent, record);
  const attachments = record?.attachments ?? message.attachments ?? NO_ATTACHMENTS;
  return {
    ...readEnvelope(message, record),
    id: String(message.id),
    body: message.text ?? '',
    html: isSealed ? nameInlineImages(html, attachments) : html,
    attachments,
  };
}
