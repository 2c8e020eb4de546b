/*
 * Builds the readers for rows, threads, pages and full messages out of small field readers. Rows
 * and full messages share one table of fields, and threads and pages read their lists through the
 * row reader, so a change to a row field reaches all of them. Input that needs no repair comes
 * back as the same object, and the page reader relies on that.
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
} from '.';
import { flag, listOf, number, or, type Reader, record, text, time, word } from './readers';

/**
 * Readers for all mail that comes from the service or from the device's caches. They make it match the declared types.
 * Without them, one subject that is a number would crash the screen at each start.
 */

const address = record<MailAddress>({ name: or(text, ''), address: or(text, ''), secret: text });
const addresses = listOf(address);

/**
 * Without a readable id an attachment is left out of its list; other damaged fields get a default
 * or are removed.
 */
const attachment = record<MessageAttachment>(
  {
    id: text,
    filename: or(text, ''),
    size: or(number, 0),
    contentType: or(text, ''),
    disposition: word(),
    cid: text,
    content: text,
  },
  ['id'],
);

/**
 * Fields wrapped in `or` are present after reading, even if the service sent none. The others are
 * deleted when unreadable, so they must be optional in the type or listed as needed by the reader.
 */
const rowFields = {
  id: number,
  mailbox: text,
  thread: text,
  threadSize: number,
  idate: or(time, ''),
  date: or(time, ''),
  from: or(address, { name: '', address: '' }),
  to: addresses,
  cc: addresses,
  bcc: addresses,
  subject: or(text, ''),
  intro: or(text, ''),
  seen: flag,
  flagged: flag,
  answered: flag,
  forwarded: flag,
  encrypted: flag,
  encryptionType: word<NonNullable<MessageRow['encryptionType']>>(),
  encryptedContent: record<EncryptedContentRef>({ key: text, hint: text, expiredAt: time }),
  attachments: listOf(attachment),
  isDraft: flag,
  draftIds: listOf(number),
  templateType: text,
  templateData: record<TemplateData>({
    url: text,
    city: text,
    country: text,
    loginAt: time,
    device: text,
    name: text,
    organization: text,
    domain: text,
  }),
  hasAttachments: flag,
};

export const readRow = record<MessageRow>(rowFields, ['id', 'mailbox']);
const readRows = listOf(readRow);

const page = record<MailboxMessagesPage>(
  { success: flag, total: or(number, 0), results: readRows, nextCursor: text, prevCursor: text },
  ['results'],
);

export const readThread = record<{ results: MessageRow[] }>({ results: readRows }, ['results']);

/** Unreadable rows are subtracted from the total, so that the list doesn't try to load them again. */
export const readPage: Reader<MailboxMessagesPage> = (value) => {
  const read = page(value);
  // The same object means that no row was dropped, so the total stands.
  if (!read || read === value) return read;
  // The cast holds because `page` has already refused anything whose `results` is not an array.
  const sent = (value as MailboxMessagesPage).results.length;
  // With a total of 40, six rows sent and two kept, this gives 36. A page with only repaired
  // fields subtracts nothing.
  return { ...read, total: read.total - (sent - read.results.length) };
};

const texts = listOf(text);
/**
 * `texts` refuses anything but an array, and only then is the value read as a single text.
 */
const html: Reader<string | string[]> = (value) => texts(value) ?? text(value);
const place = { mailbox: text, id: number };

export const readMessage = record<FullMessage>(
  {
    ...rowFields,
    html,
    text,
    msgid: text,
    replyTo: addresses,
    address: text,
    secret: text,
    draftReferences: listOf(record({ ...place, action: text }, ['mailbox', 'id', 'action'])),
    draftReference: record(place, ['mailbox', 'id']),
    reference: record<DraftReference>({ ...place, action: word(), msgid: text, thread: text }, [
      'mailbox',
      'id',
    ]),
    isEncryptedContent: flag,
  },
  ['id', 'mailbox'],
);
