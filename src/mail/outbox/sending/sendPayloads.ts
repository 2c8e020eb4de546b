/*
 * Shapes a composer form into the request body for one of three ways of sending: as it is, sealed
 * with a password, or with a v2v envelope that the caller has built beforehand. The sender, the
 * reference and the draft id are added in the same way in all three. Nothing is sent here.
 */
import { encryptAES256P } from '@/accounts/keys';
import type { DraftReference } from '@/mail/records';
import { mapRecipients } from '../drafts/draftPayload';
import { getDeliveryHtml } from '../html/letterHtml';
import type {
  AttachmentPayload,
  PasswordMessageContent,
  PasswordSendPayload,
  StandardSendPayload,
  V2VSendPayload,
} from '../requests/wireTypes';
import type { ComposerForm } from '../types';
import type { V2VEnvelope } from './v2vEnvelope';

interface LetterParts {
  form: ComposerForm;
  reference?: DraftReference;
  /** The stored draft that the letter was written in. */
  draftId?: string;
}

const toSender = ({ selectedFrom: { address, name } }: ComposerForm) => ({ address, name });

/**
 * Returns an object to be spread, so the key is absent from the request instead of being present
 * with undefined.
 */
const withReference = (reference: DraftReference | undefined) => (reference ? { reference } : {});
/**
 * The id is held as a string but sent as a number: '7' becomes 7.
 */
const withDraftId = (draftId: string | undefined) =>
  draftId ? { draftId: Number.parseInt(draftId, 10) } : {};

export function buildStandardPayload(
  { form, reference, draftId }: LetterParts,
  attachments: AttachmentPayload[],
): StandardSendPayload {
  return {
    from: toSender(form),
    to: mapRecipients(form.to),
    cc: mapRecipients(form.cc),
    bcc: mapRecipients(form.bcc),
    subject: form.subject.trim(),
    html: getDeliveryHtml(form),
    attachments,
    ...withReference(reference),
    ...withDraftId(draftId),
  };
}

export function buildPasswordPayload({ form, reference, draftId }: LetterParts): PasswordSendPayload {
  const { password = '', hint = '', expiration = '' } = form.encryption.passwordSettings ?? {};
  const asHeld = { fallbackNameToAddress: false };
  // This is the content that the password opens. It has no Bcc list, so the cipher text doesn't
  // name those recipients; they are added only to the outer request.
  const sealed: PasswordMessageContent = {
    from: toSender(form),
    to: mapRecipients(form.to, asHeld),
    cc: mapRecipients(form.cc, asHeld),
    expiredAt: expiration,
    hint,
    html: [getDeliveryHtml(form)],
    date: new Date().toISOString(),
    subject: form.subject,
    attachments: [],
    ...withReference(reference),
  };
  // `rest` still holds the readable html. The empty html below must therefore come after the
  // spread, or the letter would travel in plain text beside its cipher text.
  const { from, to, cc, ...rest } = sealed;
  return {
    from,
    to,
    cc,
    bcc: mapRecipients(form.bcc, asHeld),
    ...rest,
    // The text is sent only inside the cipher text.
    html: [''],
    text: encryptAES256P(JSON.stringify(sealed), password),
    ...withDraftId(draftId),
  };
}

export function buildV2VPayload(
  { form, reference, draftId }: LetterParts,
  { fromSecret, to, cc, bcc, text }: V2VEnvelope,
  attachments: AttachmentPayload[],
): V2VSendPayload {
  // An empty To is left out, while Cc and Bcc are sent even when empty.
  return {
    from: { ...toSender(form), secret: fromSecret },
    ...(to.length > 0 && { to }),
    cc,
    bcc,
    subject: form.subject,
    text,
    html: '',
    attachments,
    encrypted: true,
    encryptionType: 'v2v',
    ...withReference(reference),
    ...withDraftId(draftId),
  };
}
