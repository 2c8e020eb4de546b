import type { AttachmentContents } from '@/mail/outbox/files/attachmentContent';
import { toWireEncryptionType } from '@/mail/outbox/requests/wireEncryption';
import type { ComposerAttachment, ComposerForm } from '@/mail/outbox/types';
import type { DraftReference, Person, SavedDraftRef } from '@/mail/records';
import type { ComposerData, ComposerDataAttachment } from '@/mail/routeParams';
import type { LetterCopy } from './letterCopy';
import type { FormerDrafts } from './letterDrafts';

/** Passwords of letters that came back. They travel beside the route, never in it, and go with its data. */
const passwords = new WeakMap<ComposerData, string>();

/** The password that the letter had before it was sent; nothing for any other data. */
export const getReturnedPassword = (data: ComposerData): string | undefined => passwords.get(data);

/** What a letter's last keeper leaves to the next one. */
export interface Heritage {
  /** As it was last. */
  form: ComposerForm;
  /** What was read of its files. */
  contents: AttachmentContents;
  /** Later saves have to follow. */
  savesUnderWay: Promise<void>;
  copy: LetterCopy;
  former: FormerDrafts;
}

const takeOvers = new WeakMap<ComposerData, () => Heritage>();

/**
 * For the screen on which the letter is written on: whoever kept it until now stops. Until this is called the letter is
 * still looked after. Nothing for a draft as it is stored.
 */
export const takeOverLetter = (data: ComposerData): Heritage | undefined => takeOvers.get(data)?.();

const toRecipient = ({ address, name }: Person): Person => ({ address, name });

/** A file that came with a message brings its bytes: the message may be gone. One that was picked is still there. */
function toDataAttachment(
  { id, filename, size, type, uri, content, source, contentDisposition, cid }: ComposerAttachment,
  contents: AttachmentContents,
): ComposerDataAttachment {
  const held = content ?? (uri ? undefined : contents.get(id)?.text);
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

interface ReturnedLetter {
  form: ComposerForm;
  reference?: DraftReference;
  contents: AttachmentContents;
  /** What lies in Drafts of it. */
  draft: SavedDraftRef | null;
  takeOver: () => Heritage;
}

/** Opens a letter as it was when it was sent, for the composer's mode "draft". */
export function buildReturnedLetterData(letter: ReturnedLetter): ComposerData {
  const { form, reference, contents, draft } = letter;
  const { encryptionType, passwordSettings } = form.encryption;
  const data: ComposerData = {
    ...(draft && { replaceDraftId: draft.id, mailboxId: draft.mailbox }),
    from: toRecipient(form.selectedFrom),
    to: form.to.map(toRecipient),
    cc: form.cc.map(toRecipient),
    bcc: form.bcc.map(toRecipient),
    subject: form.subject,
    body: form.html,
    blockquoteHtml: form.blockquoteHtml,
    isQuoteSealed: form.isQuoteSealed,
    attachments: form.attachments.map((attachment) => toDataAttachment(attachment, contents)),
    originalEncryptionType: toWireEncryptionType(encryptionType),
    ...(encryptionType === 'Encrypt by password' && {
      hint: passwordSettings?.hint,
      expiration: passwordSettings?.expiration,
    }),
    ...(reference && toReferenceData(reference)),
  };
  takeOvers.set(data, letter.takeOver);
  if (passwordSettings?.password) passwords.set(data, passwordSettings.password);
  return data;
}
