import { bytesToHex } from '@noble/hashes/utils.js';
import { htmlToPlainText } from '@/html/htmlText';
import type { FullMessage, Person } from '@/mail/records';
import type { ComposerData } from '@/mail/routeParams';
import { sha256 } from '@/platform/sha256';
import type { AttachmentPayload } from './wireTypes';

interface LetterContent {
  subject?: string;
  to?: readonly Pick<Person, 'address'>[];
  cc?: readonly Pick<Person, 'address'>[];
  bcc?: readonly Pick<Person, 'address'>[];
  html: string;
  files: readonly { name: string; size: number }[];
}

export const toAddresses = (people: LetterContent['to'] = []): string[] =>
  people.map(({ address }) => address.trim().toLowerCase()).sort();

/**
 * A hash of what a letter says and to whom. White space and tags don't count, because the service may change the
 * markup.
 */
function toMark({ subject = '', to, cc, bcc, html, files }: LetterContent): string {
  const text = htmlToPlainText(html).replace(/\s+/g, '');
  const names = files.map(({ name, size }) => `${size} ${name}`).sort();
  const people = [to, cc, bcc].map(toAddresses);
  return bytesToHex(sha256(JSON.stringify([subject.trim(), people, text, names])));
}

/** The number of bytes in a base64 text. */
const getDecodedSize = (text: string) =>
  (text.length / 4) * 3 - (text.endsWith('==') ? 2 : text.endsWith('=') ? 1 : 0);

type SubmittedLetter = Omit<LetterContent, 'files'> & {
  attachments: readonly { filename: string; content: Pick<AttachmentPayload['content'], 'text'> }[];
};

/** The mark of a letter as it is sent or saved. */
export const getMarkOfLetter = ({ attachments, ...letter }: SubmittedLetter): string =>
  toMark({
    ...letter,
    files: attachments.map(({ filename, content }) => ({
      name: filename,
      size: getDecodedSize(content.text),
    })),
  });

export const getHtml = ({ html, text }: FullMessage): string =>
  (Array.isArray(html) ? html.join('') : html) || text || '';

/** The mark of a message or draft at the service. */
export function getMarkOfMessage(message: FullMessage): string {
  const files = (message.attachments ?? []).map(({ filename, size }) => ({ name: filename, size }));
  return toMark({ ...message, html: getHtml(message), files });
}

/** The mark of the stored draft with which a composer was opened. */
export const getMarkOfDraft = ({ body = '', attachments = [], ...data }: ComposerData): string =>
  toMark({ ...data, html: body, files: attachments });
