import { getSeal, type LostCopy } from '../copies/findCopy';
import type { AttachmentContents } from '../files/attachmentContent';
import { getDeliveryHtml } from '../html/letterHtml';
import { getMarkOfLetter } from '../requests/letterMark';
import type { ComposerForm } from '../types';

interface LeavingLetter {
  form: ComposerForm;
  contents: AttachmentContents;
  /** The cipher text of sealed mail. */
  cipherText?: string;
  /** What the draft says that goes with it. */
  draftHtml: string;
  /** The newest date that the service had given by then. */
  since: number;
}

/**
 * How a letter is found again whose answer is lost: in Sent Mail, or in Drafts once it was taken back. There the service
 * gives encrypted mail the text of the draft that went with it, if any did.
 */
export function traceLetter({ form, contents, cipherText, draftHtml, since }: LeavingLetter): LostCopy {
  const attachments = form.attachments.map(({ filename, id }) => ({
    filename,
    content: contents.get(id) ?? { text: '' },
  }));
  const { subject, to, cc, bcc } = form;
  const texts = cipherText === undefined ? [getDeliveryHtml(form)] : [draftHtml, ''];
  return {
    subject,
    since,
    marks: texts.map((html) => getMarkOfLetter({ subject, to, cc, bcc, html, attachments })),
    ...(cipherText !== undefined && { seal: getSeal(cipherText) }),
    files: form.attachments,
  };
}
