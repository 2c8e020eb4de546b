import type { ComposerAttachment } from '@/mail/outbox/types';

/** Quotes a text for a style sheet, which may itself be embedded in a page. */
const quote = (text: string) =>
  `"${text.replace(/["\\<>\s]/g, (sign) => `\\${sign.charCodeAt(0).toString(16)} `)}"`;

/**
 * The content may have megabytes, so it isn't escaped. With a quotation mark in it, it is no base64 and is left out.
 */
const writeDataUrl = ({ type, content = '' }: ComposerAttachment) =>
  content.includes('"')
    ? ''
    : `url(${quote(`data:${type};base64,`).slice(0, -1)}${content.slice(content.indexOf(',') + 1)}")`;

/**
 * Shows the letter's embedded pictures through styles. The HTML of the letter keeps naming them by their attachments.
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
