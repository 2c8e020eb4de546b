import { getDeliveryHtml } from '@/mail/outbox/html/letterHtml';
import { getMarkOfLetter } from '@/mail/outbox/requests/letterMark';
import { getSeal, type UnansweredLetter } from '@/mail/outbox/requests/storedCopies';
import type { ComposerForm } from '@/mail/outbox/types';
import type { DraftKeeper } from '../drafts/draftKeeper';

/**
 * How a letter is found again whose answer is lost: in Sent Mail, or in Drafts once it was taken back. There the service
 * gives encrypted mail the text of the draft that went with it, if any did.
 */
export function describeSubmission(
  form: ComposerForm,
  cipherText: string | undefined,
  { contents, getStoredHtml }: Pick<DraftKeeper, 'contents' | 'getStoredHtml'>,
): UnansweredLetter {
  const attachments = form.attachments.map(({ filename, id }) => ({
    filename,
    content: contents.get(id) ?? { text: '' },
  }));
  const { subject, to, cc, bcc } = form;
  const texts = cipherText === undefined ? [getDeliveryHtml(form)] : [getStoredHtml(), ''];
  return {
    subject,
    since: Date.now(),
    marks: texts.map((html) => getMarkOfLetter({ subject, to, cc, bcc, html, attachments })),
    ...(cipherText !== undefined && { seal: getSeal(cipherText) }),
    files: form.attachments,
  };
}
