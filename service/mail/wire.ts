import type { User } from '../world/types';
import type { MailFile } from './files';
import { CONTENT_BASE, type Message, type Person } from './types';

const INTRO_LENGTH = 128;

function bare({ name, address }: Person): Person {
  return { name, address };
}

function toAttachment(file: MailFile) {
  return {
    id: file.id,
    filename: file.filename,
    size: file.size,
    contentType: file.contentType,
    disposition: file.disposition,
    ...(file.cid && { cid: file.cid }),
    ...(file.withContent && { content: Buffer.from(file.bytes).toString('base64') }),
  };
}

function isInDrafts(user: User, message: Message): boolean {
  return user.folders.find((folder) => folder.id === message.folder)?.name === 'Drafts';
}

/** The number of messages in each thread, without drafts. */
export function threadSizes(user: User): Map<string, number> {
  const drafts = user.folders.find((folder) => folder.name === 'Drafts')?.id;
  const sizes = new Map<string, number>();
  for (const message of user.messages.values()) {
    if (message.folder !== drafts) sizes.set(message.thread, (sizes.get(message.thread) ?? 0) + 1);
  }
  return sizes;
}

/** The threads with at least one starred message. */
export function starredThreads(user: User): Set<string> {
  const starred = [...user.messages.values()].filter((message) => message.flagged);
  return new Set(starred.map((message) => message.thread));
}

interface RowContext {
  sizes?: Map<string, number>;
  /** For the rows of lists. A row has a star when any message of its thread has one. */
  starred?: Set<string>;
  /** For the rows of Drafts: the ids of all drafts in the row's thread. */
  draftIds?: number[];
}

export function toRow(user: User, message: Message, context: RowContext = {}) {
  const encrypted = message.encryptionType !== undefined && !message.isDraft;
  const inDrafts = isInDrafts(user, message);
  return {
    id: message.id,
    mailbox: message.folder,
    thread: message.thread,
    threadSize: inDrafts ? 1 : ((context.sizes ?? threadSizes(user)).get(message.thread) ?? 1),
    idate: new Date(message.storedAt).toISOString(),
    date: message.date,
    from: bare(message.from),
    to: message.to.map(bare),
    cc: message.cc.map(bare),
    bcc: message.bcc.map(bare),
    subject: message.subject,
    intro: encrypted ? '' : message.text.slice(0, INTRO_LENGTH),
    seen: message.seen,
    flagged: context.starred?.has(message.thread) ?? message.flagged,
    answered: message.answered,
    forwarded: message.forwarded,
    encrypted,
    ...(message.encryptionType && { encryptionType: message.encryptionType }),
    ...(message.encryptedContent && { encryptedContent: message.encryptedContent }),
    attachments: message.files.map(toAttachment),
    ...(message.isDraft && { isDraft: true }),
    ...(inDrafts && { draftIds: context.draftIds ?? [message.id] }),
    ...(message.templateType && { templateType: message.templateType }),
    ...(message.templateData && { templateData: message.templateData }),
  };
}

/** The HTML of a message, with the addresses of its pictures filled in. */
export function fillHtml(message: Message, origin: string): string[] {
  return message.html.map((part) => {
    let html = part.replaceAll(CONTENT_BASE, `${origin}/content`);
    for (const file of message.files) {
      if (file.cid) html = html.replaceAll(`cid:${file.cid}`, `attachment:${file.id}`);
    }
    return html;
  });
}

/**
 * The full message, for the reader and the composer. `origin` is the address under which the client reaches the
 * service.
 */
export function toFullMessage(user: User, message: Message, origin: string) {
  const sealed = message.encryptionType === 'v2v' && !message.isDraft;
  const people = sealed
    ? { from: message.from, to: message.to, cc: message.cc, bcc: message.bcc }
    : undefined;
  return {
    ...toRow(user, message),
    ...people,
    html: fillHtml(message, origin),
    text: message.text,
    msgid: message.msgid,
    replyTo: message.replyTo,
    address: message.addressId,
    ...(message.secret && { secret: message.secret }),
    draftReferences: message.draftReferences,
    ...(message.draftReferences.length > 0 && { draftReference: newestDraft(message) }),
    ...(message.reference && { reference: message.reference }),
  };
}

function newestDraft(message: Message): { mailbox: string; id: number } {
  const { mailbox, id } = message.draftReferences.at(-1)!;
  return { mailbox, id };
}

/** In the rows of a thread the field for the encryption has a different spelling, which clients expect. */
export function toThreadRow(user: User, message: Message, sizes: Map<string, number>) {
  const { encryptionType, ...row } = toRow(user, message, { sizes });
  return {
    ...row,
    ...(encryptionType && { encrytionType: encryptionType }),
    hasAttachments: message.files.length > 0,
  };
}
