import type { ComposerAttachment } from '@/mail/outbox/types';

/** In a text of a style sheet, also of one that stands in a page. */
const quote = (text: string) =>
  `"${text.replace(/["\\<>\s]/g, (sign) => `\\${sign.charCodeAt(0).toString(16)} `)}"`;

/** Megabytes that are what they should be are not gone through. */
const writeDataUrl = ({ type, content = '' }: ComposerAttachment) =>
  content.includes('"')
    ? ''
    : `url(${quote(`data:${type};base64,`).slice(0, -1)}${content.slice(content.indexOf(',') + 1)}")`;

/**
 * Shows the pictures of a letter that came with a message, without a word of the letter being changed: it names them by
 * their files, here as everywhere.
 */
export const writePictureStyles = (attachments: readonly ComposerAttachment[]): string =>
  attachments
    .filter(({ type, content, cid }) => content && cid && type.startsWith('image/'))
    .map((file) => {
      const places = [`attachment:${file.id}`, `cid:${file.cid}`].map(
        (source) => `img[src=${quote(source)}]`,
      );
      return `${places.join()} { content: ${writeDataUrl(file)}; }`;
    })
    .join('\n');
