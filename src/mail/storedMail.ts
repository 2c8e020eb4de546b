/*
 * Builds checks for mail data and offers them as three type guards: for a page of rows, for a full
 * message and for a list of folders. Small shapes are combined into larger ones when the module
 * loads, and each guard hands its unknown value to one of them. A yes narrows the type for the
 * caller.
 */
import type {
  DraftReference,
  EncryptedContentRef,
  FullMessage,
  MailAddress,
  MailboxMessagesPage,
  MessageAttachment,
  MessageRow,
  TemplateData,
} from '@/mail/records';
import { listOf, number, record, type Shape, text } from '@/platform/shape';
import type { MailboxRecord } from './folders/types';

/** What the device may give back of mail. Marks that are only asked for yes or no are not looked at. */

const person = record<MailAddress>({ name: text, address: text, secret: text });
const people = listOf(person);

/**
 * Both the rows of a page and the full message are checked with these fields, so a change here
 * changes both. The mapped type refuses a name that MessageRow lacks, but a field left out still
 * compiles.
 */
const ROW: { [Name in keyof MessageRow]?: Shape } = {
  id: number,
  mailbox: text,
  thread: text,
  threadSize: number,
  idate: text,
  date: text,
  from: person,
  to: people,
  cc: people,
  bcc: people,
  subject: text,
  intro: text,
  encryptionType: text,
  encryptedContent: record<EncryptedContentRef>({ key: text, hint: text, expiredAt: text }),
  attachments: listOf(
    record<MessageAttachment>({ id: text, filename: text, size: number, contentType: text, cid: text }),
  ),
  draftIds: listOf(number),
  templateType: text,
  templateData: record<TemplateData>({
    url: text,
    city: text,
    country: text,
    loginAt: text,
    device: text,
    name: text,
    organization: text,
    domain: text,
  }),
};

const rows = listOf(record<MessageRow>(ROW));

const draft = record<DraftReference>({ mailbox: text, id: number, action: text });
const texts = listOf(text);
const letter = record<FullMessage>({
  ...ROW,
  // The body may be one text or a list of texts.
  html: (value) => text(value) || texts(value),
  text,
  msgid: text,
  replyTo: people,
  address: text,
  draftReferences: listOf(draft),
  draftReference: draft,
  reference: draft,
});

const folders = listOf(
  record<MailboxRecord>({ id: text, name: text, path: text, total: number, unseen: number }),
);

/**
 * With null or undefined, the optional chaining hands undefined to the row check instead of
 * throwing.
 */
export const isStoredPage = (value: unknown): value is MailboxMessagesPage =>
  rows((value as Partial<MailboxMessagesPage> | null | undefined)?.results);

export const isStoredMessage = (value: unknown): value is FullMessage => letter(value);

export const areStoredFolders = (value: unknown): value is MailboxRecord[] => folders(value);
