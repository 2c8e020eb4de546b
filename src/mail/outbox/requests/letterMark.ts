import { bytesToHex } from '@noble/hashes/utils.js';
import { htmlToPlainText } from '@/html/htmlText';
import type { FullMessage, Person } from '@/mail/records';
import type { ComposerData } from '@/mail/routeParams';
import { sha256 } from '@/platform/sha256';
import { listLinks, listPictures } from './markedContent';
import type { AttachmentPayload, DraftPayload } from './wireTypes';

/**
 * Two hashes of a letter, with a dot between them: first its text, recipients and files, then all else that matters to
 * readers or to the sending. Marks of earlier versions have only the first one.
 */

type People = readonly Pick<Person, 'address'>[];

interface LetterContent {
  from?: Pick<Person, 'address'>;
  subject?: string;
  to?: People;
  cc?: People;
  bcc?: People;
  html: string;
  files: readonly { name: string; size: number }[];
  encryptionType?: string | null;
  hint?: string | null;
  expiredAt?: string | null;
}

export const toAddresses = (people: People = []): string[] =>
  people.map(({ address }) => address.trim().toLowerCase()).sort();

const hash = (content: unknown): string => bytesToHex(sha256(JSON.stringify(content)));

/** White space and tags don't count, because the service may change the markup. */
function hashText({ subject = '', to, cc, bcc, html, files }: LetterContent): string {
  const text = htmlToPlainText(html).replace(/\s+/g, '');
  const names = files.map(({ name, size }) => `${size} ${name}`).sort();
  return hash([subject.trim(), [to, cc, bcc].map(toAddresses), text, names]);
}

/** The service may store an expiration without its seconds or in another time zone. */
const toMinute = (time: string | null | undefined) => Math.floor(Date.parse(time ?? '') / 60_000) || 0;

function describeEncryption({ encryptionType, hint, expiredAt }: LetterContent): unknown {
  if (encryptionType === 'password') return [encryptionType, hint?.trim() ?? '', toMinute(expiredAt)];
  return encryptionType === 'v2v' ? [encryptionType] : [];
}

const toMark = (content: LetterContent): string => {
  const { from, html } = content;
  const details = [
    toAddresses(from && [from]),
    listPictures(html),
    listLinks(html),
    describeEncryption(content),
  ];
  return `${hashText(content)}.${hash(details)}`;
};

/** Whether both have the same text, recipients and files. Pictures, links or the encryption may differ. */
export const hasSameText = (one: string, other: string): boolean => one.split('.')[0] === other.split('.')[0];

/** Whether both are the same in everything that the marks tell. */
export const isSameMark = (one: string, other: string): boolean =>
  one === other || (hasSameText(one, other) && !(one.includes('.') && other.includes('.')));

/** The number of bytes in a base64 text. */
export const getDecodedSize = (text: string): number =>
  (text.length / 4) * 3 - (text.endsWith('==') ? 2 : text.endsWith('=') ? 1 : 0);

type SubmittedLetter = Omit<LetterContent, 'files'> &
  Pick<DraftPayload, 'from'> & {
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
  const { hint, expiredAt } = message.encryptedContent ?? {};
  return toMark({ ...message, html: getHtml(message), files, hint, expiredAt });
}

/** The mark of the stored draft with which a composer was opened. */
export const getMarkOfDraft = ({ body = '', attachments = [], ...data }: ComposerData): string =>
  toMark({
    ...data,
    html: body,
    files: attachments,
    encryptionType: data.originalEncryptionType,
    expiredAt: data.expiration,
  });
