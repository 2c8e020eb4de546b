/**
 * A letter, from its first word to its place in Sent Mail or Drafts. The composer screen holds the form and tells it:
 *
 *     const { handleSend, isSending, closeLetter } = useLetter({
 *       params,              // as the route gave them
 *       form,                // `ComposerForm`: one object with all that is on screen, new whenever anything changed
 *       isHydrated,          // the route's data is in the form; from then on drafts are saved
 *       finishTyping,        // resolves to what the editor holds and the form doesn't yet, such as `{ html }`, or `{}`
 *       markKeyless,         // marks those addresses, and no others, as without a key
 *       askAccountPassword,  // opens the sheet for the account password; the user sends again afterwards
 *       leave,               // clears the form and closes the screen
 *     });
 *
 * - Close control: `closeLetter({ html })` with the editor's last word, then clear the form and go back. Going back alone
 *   saves what the form has.
 * - Saving, undo, failures, lost answers and whatever follows a send need nothing of the screen. A letter that comes back
 *   opens the route in mode "draft": its data says the exact quote (`blockquoteHtml`, with `body` the main part alone),
 *   files with `uri` or `content`, and `getReturnedPassword(data)` has the password of mail that is opened by one.
 * - `encryptionType` is what counts. "Vorlix encryption" without a held password is a valid state: it asks on Send.
 * - Files: `validateAttachmentBatch` before they are added, `useAttachmentLoader` for those that have a `source`.
 */

export { releaseDraftAttachmentContent } from '@/mail/outbox/files/attachmentContent';
export {
  COMPOSER_RECIPIENT_LIMITS,
  MIN_EXPIRY_MS,
  type RecipientField,
} from '@/mail/outbox/sending/sendForm';
export { type AttachmentBatchResult, validateAttachmentBatch } from '../attachments/attachmentBatch';
export { getReturnedPassword } from '../drafts/returnedLetter';
export { finishLettersUnderWay } from '../requests/lettersUnderWay';
export { getDefaultSender } from './sender';
export { useAttachmentLoader } from './useAttachmentLoader';
export { useLetter } from './useLetter';
