import { htmlToPlainText } from '@/html/htmlText';
import { getIntro } from '../copies/announcedCopies';
import { getSeal, type LostCopy, traceFiles } from '../copies/findCopy';
import type { AttachmentContents } from '../files/attachmentContent';
import { getDeliveryHtml } from '../html/letterHtml';
import { getMarkOfLetter } from '../requests/letterMark';
import { toWireEncryptionType } from '../requests/wireEncryption';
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
  const { selectedFrom: from, subject, to, cc, bcc, encryption } = form;
  const { hint, expiration: expiredAt } = encryption.passwordSettings ?? {};
  const encryptionType = toWireEncryptionType(encryption.encryptionType);
  const texts = cipherText === undefined ? [getDeliveryHtml(form)] : [draftHtml, ''];
  // The draft of a cancelled letter may have lost its encryption.
  const modes = encryptionType ? [{ encryptionType, hint, expiredAt }, {}] : [{}];
  return {
    subject,
    since,
    marks: texts.flatMap((html) =>
      modes.map((mode) => getMarkOfLetter({ from, subject, to, cc, bcc, html, attachments, ...mode })),
    ),
    ...(cipherText !== undefined && { seal: getSeal(cipherText) }),
    intros: texts.map((html) => getIntro(htmlToPlainText(html))),
    files: traceFiles(form.attachments, contents),
  };
}
