import * as v from 'valibot';
import { escapePlainText } from '@/html/escapeHtml';
import { keepTextDirection } from '@/mail/bodies/textDirection';
import { getSenderName, toPeople } from '@/mail/people/people';
import { prepareMobileMessageHtml } from '@/mail/quotes/quotedMessage';
import type { FullMessage, MessageAttachment, MessageRow, Person } from '@/mail/records';
import { nameInlineImages } from '../html/inlineImages';

/** What can be told of a message before it is opened. */
export interface Envelope {
  from: Person;
  to: Person[];
  cc: Person[];
  bcc: Person[];
  subject: string;
  date: string;
}

/** The open message as the reader shows it: its envelope with the content that may have been sealed inside. */
export interface EmailDetails extends Envelope {
  id: string;
  /** The message's own plain text, never an opened one. */
  body: string;
  html: string;
  attachments: readonly MessageAttachment[];
}

/** Whatever in it has another form counts as absent: the sender's own program wrote it. */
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

/** The record inside password mail. */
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

/** Plain text as HTML that keeps its lines, each of which runs from the side where its script begins. */
export const buildPlainTextHtml = (text: string): string =>
  `<div style="white-space: pre-wrap; unicode-bidi: plaintext;">${escapePlainText(text)}</div>`;

function chooseHtml(message: FullMessage, content: string | null, record: DecryptedMessageRecord | null) {
  if (content) {
    const html = record ? prepareMobileMessageHtml(record.html) : content;
    return isBlank(html) ? buildPlainTextHtml(content) : html;
  }
  const html = prepareMobileMessageHtml(message.html);
  return isBlank(html) && message.text && !isBlank(message.text) ? buildPlainTextHtml(message.text) : html;
}

/**
 * Who sent a message is told by the service alone: the opened content is the sender's own word and could name anybody.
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

/** Sealed mail has no record before it is opened. */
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
