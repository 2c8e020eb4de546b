/*
 * Turns a stored draft into the data with which the composer goes on. The draft's own fields are
 * mapped directly, while the link to an answered or forwarded message and the attachments go
 * through helpers whose results are merged in. Nothing is fetched or changed here.
 */
import { toPeople, toPerson } from '@/mail/people/people';
import type { FullMessage, MessageAttachment } from '@/mail/records';
import type {
  AttachmentSource,
  ComposerData,
  DraftAttachmentItem,
  DraftComposerData,
} from '@/mail/routeParams';

/** The parameters for the message that a draft answers or forwards. */
function getDraftReferenceParams({ reference, thread }: FullMessage): Partial<ComposerData> {
  // An empty object adds no keys when it is spread into the composer's data.
  if (!reference) return {};
  return {
    replyToId: reference.id === undefined ? undefined : String(reference.id),
    referenceMailboxId: reference.mailbox,
    threadId: reference.thread ?? thread,
    referenceAction: reference.action,
    referenceMsgid: reference.msgid ?? undefined,
  };
}

/**
 * An empty `contentType` also gets the fallback type. Without a value, `contentDisposition` and
 * `cid` are left out as keys, not set to undefined.
 */
const toDraftAttachment = (
  { id, filename, size, contentType, disposition, cid }: MessageAttachment,
  source: AttachmentSource,
): DraftAttachmentItem => ({
  id,
  name: filename,
  size,
  mimeType: contentType || 'application/octet-stream',
  ...(disposition && { contentDisposition: disposition }),
  ...(cid && { cid }),
  source,
});

/** What the composer needs to go on with a stored draft, which the next save replaces. */
export function buildDraftComposerData(
  draft: FullMessage,
  mailboxId: string,
  replaceDraftId: string,
): DraftComposerData {
  const { from, to, cc, bcc, subject, html, text, encryptedContent } = draft;
  const source = { mailboxId, messageId: replaceDraftId };
  // For the body, `html` parts ['<p>a</p>', '<p>b</p>'] become '<p>a</p><p>b</p>'. An empty list
  // joins to '', so `text` is used instead.
  return {
    replaceDraftId,
    mailboxId,
    from: from && toPerson(from),
    originalEncryptionType: draft.encryptionType === 'file' ? null : (draft.encryptionType ?? null),
    ...(encryptedContent && {
      hint: encryptedContent.hint ?? undefined,
      expiration: encryptedContent.expiredAt ?? undefined,
    }),
    ...getDraftReferenceParams(draft),
    to: toPeople(to),
    cc: toPeople(cc),
    bcc: toPeople(bcc),
    subject,
    body: (Array.isArray(html) ? html.join('') : html) || text || '',
    attachments: (draft.attachments ?? []).map((attachment) => toDraftAttachment(attachment, source)),
  };
}
