/*
 * Turns a composer form into the payload that stores it as a draft, and the data of a route into a
 * reference to the message that is answered or forwarded. The two meet in the payload, which takes
 * a finished reference as an optional part. Optional values that are missing or empty are left out
 * as keys instead of being sent empty. Files arrive already encoded, so nothing here waits or
 * reads.
 */
import type { DraftReference, DraftReferenceAction, Person } from '@/mail/records';
import type { ComposerData, ComposerMode } from '@/mail/routeParams';
import { getDraftHtml } from '../html/letterHtml';
import { toWireEncryptionType } from '../requests/wireEncryption';
import type { AttachmentPayload, DraftPayload } from '../requests/wireTypes';
import type { ComposerForm, ComposerRecipient } from '../types';
import { getDraftSender } from './draftContent';

/**
 * Copies only address and name, so that the composer's own fields, such as `valid`, stay out of
 * the request. An empty name becomes the address unless the caller turns that off.
 */
export function mapRecipients(
  list: readonly ComposerRecipient[],
  { fallbackNameToAddress = true } = {},
): Person[] {
  return list.map(({ address, name }) => ({
    address,
    name: name || (fallbackNameToAddress ? address : name),
  }));
}

/** The folder of the message that is answered. For a reopened draft, `mailboxId` is the folder of the draft. */
export const getOriginalMailboxId = (data: ComposerData): string | undefined =>
  data.referenceMailboxId ?? data.mailboxId;

interface ReferenceInput {
  mode?: ComposerMode;
  replyToId?: string;
  mailboxId?: string;
  action?: DraftReferenceAction;
  msgid?: string;
  thread?: string;
}

const isAnswer = (mode: ComposerMode | undefined): mode is DraftReferenceAction =>
  mode === 'reply' || mode === 'replyAll' || mode === 'forward';

/**
 * Gives a reference only if id, folder and action are all known. An explicit action wins over the
 * mode, which is how a reopened draft, whose mode is no answer, keeps its reference.
 */
export function buildReference(input: ReferenceInput): DraftReference | undefined {
  const { mode, replyToId, mailboxId, msgid, thread } = input;
  const action = input.action ?? (isAnswer(mode) ? mode : undefined);
  // A missing id becomes an empty string, which parses to NaN and ends in undefined below.
  const id = Number.parseInt(replyToId ?? '', 10);
  if (Number.isNaN(id) || !mailboxId || !action) return undefined;
  return {
    mailbox: mailboxId,
    id,
    action,
    ...(msgid && { msgid }),
    ...(thread && { thread }),
  };
}

/** The message that a composer opened with this route answers or forwards. */
export function getRouteReference(mode: ComposerMode | undefined, data: ComposerData = {}) {
  const { replyToId, referenceAction: action, referenceMsgid: msgid, threadId: thread } = data;
  return buildReference({ mode, replyToId, mailboxId: getOriginalMailboxId(data), action, msgid, thread });
}

interface DraftPayloadInput {
  form: ComposerForm;
  /** The files of the form, encoded for the request. */
  attachments: AttachmentPayload[];
  reference?: DraftReference;
  replaceDraftId?: string;
}

export function buildDraftPayload({
  form,
  attachments,
  reference,
  replaceDraftId,
}: DraftPayloadInput): DraftPayload {
  const { to, encryption } = form;
  const encryptionType = toWireEncryptionType(encryption.encryptionType);
  // With any other encryption this destructures an empty object, so hint and expiration left in
  // the form aren't sent. The password is never taken out here.
  const { expiration, hint } = (encryptionType === 'password' && encryption.passwordSettings) || {};
  // NaN is falsy, so the spread below adds no key for a missing or unreadable id: '17' gives 17,
  // 'x' gives nothing.
  const replacedId = Number.parseInt(replaceDraftId ?? '', 10);
  return {
    from: getDraftSender(form),
    ...(to.length > 0 && { to: mapRecipients(to) }),
    cc: mapRecipients(form.cc),
    bcc: mapRecipients(form.bcc),
    subject: form.subject.trim(),
    html: getDraftHtml(form),
    attachments,
    encryptionType,
    ...(expiration && { expiredAt: expiration }),
    ...(hint && { hint }),
    ...(reference && { reference }),
    ...(replacedId && { replaceDraftId: replacedId }),
  };
}
