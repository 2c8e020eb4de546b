/*
 * Turns a composer form into a function that makes the request once the id of the draft is known,
 * or into the reason why the letter can't go. The slow work, such as reading files and looking up
 * keys, is done first, so that `pressSend` can settle the draft, compare the letter once more and
 * send without another wait. Each kind of encryption has its own path, and nothing leaves before
 * `send` is called.
 */
import { decryptAES256CBC, deriveKey } from '@/accounts/keys';
import type { AliasRecord } from '@/addresses/types';
import type { IdentityHeaders } from '@/api/types';
import { userApi } from '@/auth/userApi';
import type { DraftReference } from '@/mail/records';
import type { StoreAccess } from '@/store/state';
import { type AttachmentContents, buildAttachmentsPayload, type ReadFile } from '../files/attachmentContent';
import { ATTACHMENT_ERRORS, isTooLarge } from '../files/attachmentLimits';
import { listAttached } from '../files/textPictures';
import { getDeliveryHtml } from '../html/letterHtml';
import type { LetterRequests } from '../requests/letterRequests';
import type { ComposerForm } from '../types';
import { embedPictureFiles, type LetterBody, makePictureFiles } from './pictureFiles';
import { getPublicKeysFromFields, type RecipientKeyLookup, V2vKeyUnavailableError } from './recipientKeys';
import { describeSendFailure } from './sendFailure';
import { buildPasswordPayload, buildStandardPayload, buildV2VPayload } from './sendPayloads';
import type { RunningRequest } from './submission';
import { buildV2VEnvelope } from './v2vEnvelope';

/**
 * `traceLetter` takes a letter with `cipherText` for sealed mail and looks for other texts than it
 * would for an open one, so a path that encrypts has to set it.
 */
export interface LetterRequest {
  send: (identityHeaders: IdentityHeaders) => RunningRequest;
  /** What is sent in place of the letter's own text and files, if its pictures travel in another way than it has them. */
  body?: LetterBody;
  /** The cipher text of sealed mail. */
  cipherText?: string;
}

/** Makes the request from the id of the letter's draft. The files have been read and the text encrypted before. */
type PreparedLetter = (draftId: string | undefined) => LetterRequest;

/** Why the letter can't be sent as it is. */
export type SendObstacle =
  | { text: string; withoutKey?: string[] }
  /** Only the account password is missing. */
  | { needsPassword: true };

export interface LetterWriter {
  /** The encrypted seed phrase. */
  phrases: string | null;
  aliases: readonly AliasRecord[];
}

/**
 * Shared by the three paths, though `writer`, `dispatch` and `onRecipientsFound` matter only to
 * `prepareV2V`.
 */
interface Preparation {
  form: ComposerForm;
  reference?: DraftReference;
  requests: LetterRequests;
  /**
   * `pressSend` hands the same contents to `traceLetter` later, which looks up the encoded files
   * there by their ids.
   */
  contents: AttachmentContents;
  readFile: ReadFile;
  writer: LetterWriter;
  dispatch: StoreAccess['dispatch'];
  /** Called when every recipient of user-to-user mail has a key. */
  onRecipientsFound: () => void;
}

/** Rejects with an `Error` when a file can't be read. */
export async function prepareLetter(preparation: Preparation): Promise<PreparedLetter | SendObstacle> {
  // There is no default: a further encryption type needs its own case, or the promise gives
  // `undefined`, on which `explain` in `pressSend` throws.
  switch (preparation.form.encryption.encryptionType) {
    case 'Standard encryption':
      return prepareStandard(preparation);
    case 'Encrypt by password':
      return preparePasswordProtected(preparation);
    case 'Vorlix encryption':
      return prepareV2V(preparation);
  }
}

async function prepareStandard(preparation: Preparation): Promise<PreparedLetter | SendObstacle> {
  const { form, reference, requests, contents, readFile } = preparation;
  const body = await makePictureFiles(form);
  if (body.html !== form.html && isTooLarge(body.attachments)) return { text: ATTACHMENT_ERRORS.tooLarge };
  // Takes the files of `body`, not of `form`, since the pictures that were just taken out of the
  // text are only there.
  const attachments = await buildAttachmentsPayload(body.attachments, readFile, contents);
  return (draftId) => {
    // `body` comes last so that its text, quote and files replace those of the form. A quote that
    // doesn't travel is thereby left out as well.
    const payload = buildStandardPayload({ form: { ...form, ...body }, reference, draftId }, attachments);
    return { send: (identityHeaders) => requests.send(payload, identityHeaders), body };
  };
}

async function preparePasswordProtected(preparation: Preparation): Promise<PreparedLetter | SendObstacle> {
  const { form, reference, requests, readFile } = preparation;
  // Only what `listAttached` returns stands in the way. Other files, such as pictures that the
  // text names, pass and are embedded below.
  if (listAttached(form.attachments).length > 0) {
    return { text: 'Attachments not supported: Password encryption does not support attachments' };
  }
  if (isTooLarge(form.attachments)) return { text: ATTACHMENT_ERRORS.tooLarge };
  const body = await embedPictureFiles(form, readFile);
  return (draftId) => {
    // The request and `cipherText` come from one payload, so that the trace of the letter holds
    // the very text that was sent.
    const payload = buildPasswordPayload({ form: { ...form, ...body }, reference, draftId });
    return {
      send: (identityHeaders) => requests.sendWithPassword(payload, identityHeaders),
      body,
      cipherText: payload.text,
    };
  };
}

async function prepareV2V(preparation: Preparation): Promise<PreparedLetter | SendObstacle> {
  const { form, reference, requests, contents, readFile, writer } = preparation;
  const { v2vPassword } = form.encryption;
  if (!writer.phrases) return { text: 'Password required for encryption' };
  // Told apart from the other obstacles because the writer can remedy it at once: `pressSend` then
  // asks for the account password instead of showing an error.
  if (!v2vPassword) return { needsPassword: true };

  // Comes before the key is derived and the files are read, so that a recipient without a key is
  // reported without that work.
  const lookup = await lookUpKeys(preparation);
  if (!lookup.success) return describeMissingKeys(lookup);
  // `pressSend` uses this to clear the contacts that an earlier press had marked as keyless.
  preparation.onRecipientsFound();
  const key = deriveKey(v2vPassword);
  if (!key) return { text: 'Failed to create encryption key' };
  try {
    // A wrong password gives no valid phrase, and then `buildV2VEnvelope` throws.
    const seedPhrase = decryptAES256CBC(writer.phrases, key);
    const envelope = await buildV2VEnvelope({
      html: getDeliveryHtml(form),
      seedPhrase,
      fromAddress: form.selectedFrom.address,
      aliases: writer.aliases,
      fields: lookup,
    });
    // Inside the `try`, so a file that can't be read ends as an obstacle with a text here, whereas
    // `prepareStandard` rejects.
    const attachments = await buildAttachmentsPayload(form.attachments, readFile, contents);
    return (draftId) => {
      const body = buildV2VPayload({ form, reference, draftId }, envelope, attachments);
      // Without a `body`, because the text and files of the form are used as they are.
      return { send: (identityHeaders) => requests.send(body, identityHeaders), cipherText: body.text };
    };
  } catch (error) {
    console.warn('[Composer] A letter could not be sealed:', error);
    return { text: describeSendFailure(error, 'Failed to send message', { isV2v: true }) };
  }
}

function lookUpKeys({ form, dispatch }: Preparation): Promise<RecipientKeyLookup> {
  return getPublicKeysFromFields(form, async (address) => {
    // With `track: false` the result isn't kept in the store; `unwrap` gives the answer itself, or
    // throws when the request failed.
    const request = userApi.endpoints.getPublicKey.initiate(address, { track: false });
    const { publicKey } = await dispatch(request).unwrap();
    // An answer without a key gets an error of its own, which sets it apart from a request that
    // failed.
    if (!publicKey) throw new V2vKeyUnavailableError(address);
    return publicKey;
  });
}

function describeMissingKeys(lookup: RecipientKeyLookup & { success: false }): SendObstacle {
  // Looked at first: after a failed lookup nobody can be said to lack a key, so no addresses are
  // given and `pressSend` marks no contact.
  if (lookup.lookupFailed) {
    return { text: "Couldn't check recipients for Vorlix encryption. Please try again." };
  }
  return {
    text: 'Not all recipients support Vorlix encryption. Check the highlighted contacts.',
    withoutKey: [...lookup.to, ...lookup.cc, ...lookup.bcc].map(({ address }) => address),
  };
}
