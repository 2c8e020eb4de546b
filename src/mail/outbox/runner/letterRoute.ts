import type { DraftReference, Person } from '@/mail/records';
import type { ComposerData, ComposerDataAttachment, ComposerRouteParams } from '@/mail/routeParams';
import { getDraftSender } from '../drafts/draftContent';
import type { AttachmentContents } from '../files/attachmentContent';
import type { Letter } from '../letter';
import { toWireEncryptionType } from '../requests/wireEncryption';
import type { ComposerAttachment } from '../types';

const toRecipient = ({ address, name }: Person): Person => ({ address, name });

/**
 * A file from a message travels with its bytes, because the message may be deleted by now. A picked file is still on
 * the device.
 */
function toDataAttachment(
  { id, filename, size, type, uri, content, source, contentDisposition, cid }: ComposerAttachment,
  contents: AttachmentContents,
): ComposerDataAttachment {
  const held = content ?? (uri ? undefined : contents.get(id)?.encoded.text);
  return {
    id,
    name: filename,
    size,
    mimeType: type,
    ...(uri && { uri }),
    ...(held !== undefined && { content: held }),
    ...(source && { source }),
    ...(contentDisposition && { contentDisposition }),
    ...(cid && { cid }),
  };
}

const toReferenceData = ({ id, mailbox, action, msgid, thread }: DraftReference): ComposerData => ({
  replyToId: String(id),
  referenceMailboxId: mailbox,
  referenceAction: action,
  referenceMsgid: msgid,
  threadId: thread,
});

/**
 * The parameters that open the composer with a letter of the outbox. They contain no password: the composer asks the
 * outbox for it.
 */
export function buildLetterRoute(letter: Letter, contents: AttachmentContents): ComposerRouteParams {
  const { id, form, reference, draft } = letter;
  const { encryptionType, passwordSettings } = form.encryption;
  // The device doesn't store quotes from encrypted mail. If the quote is missing here, the composer makes it again from
  // the message.
  const isQuoteMissing = form.isQuoteSealed && form.blockquoteHtml === null;
  const data: ComposerData = {
    ...(draft && { replaceDraftId: draft.id, mailboxId: draft.mailbox }),
    from: getDraftSender(form),
    undecided: form.undecided ?? {},
    to: form.to.map(toRecipient),
    cc: form.cc.map(toRecipient),
    bcc: form.bcc.map(toRecipient),
    subject: form.subject,
    body: form.html,
    ...(!isQuoteMissing && { blockquoteHtml: form.blockquoteHtml, isQuoteSealed: form.isQuoteSealed }),
    attachments: form.attachments.map((attachment) => toDataAttachment(attachment, contents)),
    originalEncryptionType: toWireEncryptionType(encryptionType),
    ...(encryptionType === 'Encrypt by password' && {
      hint: passwordSettings?.hint,
      expiration: passwordSettings?.expiration,
    }),
    ...(reference && toReferenceData(reference)),
  };
  return { mode: 'draft', letterId: id, data };
}
