import { getSeal, type LostCopy, traceFiles } from '../copies/findCopy';
import type { AttachmentContents } from '../files/attachmentContent';
import { getDeliveryHtml } from '../html/letterHtml';
import { getMarkOfLetter } from '../requests/letterMark';
import type { ComposerForm } from '../types';

interface LeavingLetter {
  form: ComposerForm;
  contents: AttachmentContents;
  /** The cipher text of sealed mail. */
  cipherText?: string;
  /** The text of the draft that the request names. */
  draftHtml: string;
  /** The date of the newest message before the request. */
  since: number;
}

/**
 * What identifies the letter if an answer is lost: in Sent Mail, or in Drafts after it was cancelled. When encrypted
 * mail is cancelled, the service makes a draft with the text of the one that the request named, or without a text.
 */
export function traceLetter({ form, contents, cipherText, draftHtml, since }: LeavingLetter): LostCopy {
  const attachments = form.attachments.map(({ filename, id }) => ({
    filename,
    content: contents.get(id)?.encoded ?? { text: '' },
  }));
  const { subject, to, cc, bcc } = form;
  const texts = cipherText === undefined ? [getDeliveryHtml(form)] : [draftHtml, ''];
  return {
    subject,
    since,
    marks: texts.map((html) => getMarkOfLetter({ subject, to, cc, bcc, html, attachments })),
    ...(cipherText !== undefined && { seal: getSeal(cipherText) }),
    files: traceFiles(form.attachments, contents),
  };
}
