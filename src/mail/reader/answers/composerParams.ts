/*
 * Turns an answered or forwarded message into the parameters that the composer opens with. Both
 * builders share `getReference`, which ties the answer to its message, and `getBody`, which picks
 * the content to quote. Where a value has several sources, decrypted details come before the
 * loaded message and that before the list row, so an answer can begin while the message is still
 * loading.
 */
import { escapePlainText } from '@/html/escapeHtml';
import { getShownHtml } from '@/mail/bodies/shownHtml';
import { toPeople, toPerson } from '@/mail/people/people';
import type { FullMessage, MessageRow, WireEncryptionType } from '@/mail/records';
import type { ComposerData, ComposerDataAttachment, ComposerRouteParams } from '@/mail/routeParams';
import type { EmailDetails } from '../message/displayRecord';
import { getMobileForwardSubject, getMobileReplySubject } from './answerSubjects';
import { getReplyRecipients, type ReplyMode } from './replyRecipients';

/** The message that is answered or forwarded. `full` is missing while it isn't loaded. */
interface AnsweredMessage {
  row: MessageRow;
  full: FullMessage | undefined;
  /** Only these hold the decrypted content of a sealed message. */
  details: EmailDetails | null;
}

/**
 * Empty text stays empty instead of becoming an empty paragraph. Escaping comes first, as it would
 * otherwise turn the inserted `<br>` into visible text.
 */
const toParagraph = (text: string) => text && `<p>${escapePlainText(text).replace(/\r?\n/g, '<br>')}</p>`;

function getBody({ row, full, details }: AnsweredMessage): string {
  // `||` also passes over empty strings: a message with blank HTML gives its plain text, and one
  // that isn't loaded gives the row's intro.
  return details?.html || (full && getShownHtml(full)) || toParagraph(full?.text || row.intro);
}

/**
 * Any other type, or none, becomes null.
 */
const toWireType = (type: MessageRow['encryptionType']): WireEncryptionType | null =>
  type === 'v2v' || type === 'password' ? type : null;

function getReference({ row, full }: AnsweredMessage): ComposerData {
  return {
    replyToId: String(row.id),
    referenceMsgid: full?.msgid,
    mailboxId: row.mailbox,
    ...(full?.address && { replyFromAddressId: full.address }),
    threadId: row.thread,
  };
}

export function buildReplyParams(
  answered: AnsweredMessage,
  mode: ReplyMode,
  ownAddresses: ReadonlySet<string>,
): ComposerRouteParams {
  const { row, full, details } = answered;
  const message = full ?? row;
  // Only the loaded message has reply-to addresses; until then they are undefined and the sender
  // counts.
  const { from, replyTo, to, cc } = { ...message, replyTo: full?.replyTo };
  const recipients = getReplyRecipients(
    { from, replyTo, to: details?.to ?? to, cc: details?.cc ?? cc },
    mode,
    ownAddresses,
  );
  const body = getBody(answered);
  // The row's type fills in when the loaded message names none. The result also decides
  // `forceV2V`, so an answer to "v2v" mail is encrypted the same way, while "password" doesn't
  // force it.
  const encryptionType = toWireType(message.encryptionType ?? row.encryptionType);
  return {
    mode,
    data: {
      ...getReference(answered),
      to: recipients.to,
      ...(mode === 'replyAll' && { cc: recipients.cc }),
      subject: getMobileReplySubject(details?.subject ?? message.subject),
      body,
      originalFrom: toPerson(message.from),
      originalDate: message.date || row.idate,
      originalSubject: message.subject,
      originalHtml: body,
      originalEncryptionType: encryptionType,
      forceV2V: encryptionType === 'v2v',
    },
  };
}

/** Each file names the message from which it can be read, and has its bytes if they are loaded. */
function toForwardedAttachments({ row, full, details }: AnsweredMessage): ComposerDataAttachment[] {
  // Taken from the row, so it is known even when the files come from the decrypted details.
  const source = { mailboxId: row.mailbox, messageId: String(row.id) };
  // `??` falls through only on a missing list: an empty one in the details means no files,
  // whatever the loaded message lists. Absent optional fields are left out rather than set to
  // undefined.
  return (details?.attachments ?? full?.attachments ?? []).map(
    ({ id, filename, size, contentType, content, disposition, cid }) => ({
      id,
      name: filename,
      size: size || 0,
      mimeType: contentType || 'application/octet-stream',
      ...(disposition && { contentDisposition: disposition }),
      ...(cid && { cid }),
      ...(content && { content }),
      source,
    }),
  );
}

/**
 * Sets no recipients, since the user has yet to choose them; the original ones are passed on as
 * `originalTo`.
 */
export function buildForwardParams(answered: AnsweredMessage): ComposerRouteParams {
  const { row, full, details } = answered;
  const message = full ?? row;
  return {
    mode: 'forward',
    data: {
      ...getReference(answered),
      subject: getMobileForwardSubject(details?.subject ?? message.subject),
      body: getBody(answered),
      originalFrom: toPerson(message.from),
      originalTo: toPeople(message.to),
      originalDate: message.date || row.idate,
      originalSubject: message.subject,
      attachments: toForwardedAttachments(answered),
    },
  };
}
