import { readPictureType } from '@/attachments/fileTypes';
import { stripBase64Header } from '@/mail/outbox/files/attachmentContent';
import type { ComposerAttachment } from '@/mail/outbox/types';

/** Quotes a text for a style sheet, which may itself be embedded in a page. */
const quote = (text: string) =>
  `"${text.replace(/["\\<>\s]/g, (sign) => `\\${sign.charCodeAt(0).toString(16)} `)}"`;

/** Stands where a picture hasn't loaded yet. The browser would draw the sign for a broken one. */
const PLACE = encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="160" height="100" fill="#888">' +
    '<rect width="160" height="100" rx="8" fill-opacity=".2"/>' +
    '<circle cx="62" cy="38" r="7"/><path d="M46 70l22-20 12 10 16-18 20 28z"/></svg>',
);
const PLACE_STYLE = `img[src^="attachment:"], img[src^="cid:"] { content: url("data:image/svg+xml,${PLACE}"); }`;

function writePictureStyle({ id, cid, type, content = '' }: ComposerAttachment): string {
  const bytes = stripBase64Header(content);
  const pictureType = cid && bytes && readPictureType(bytes, type);
  // The content may have megabytes, so it isn't escaped. With a quotation mark in it, it is no base64.
  if (!pictureType?.startsWith('image/') || bytes.includes('"')) return '';
  const places = [`attachment:${id}`, `cid:${cid}`].map((source) => `img[src=${quote(source)}]`);
  return `${places.join()} { content: url(${quote(`data:${pictureType};base64,`).slice(0, -1)}${bytes}"); }`;
}

/**
 * Shows the letter's embedded pictures through styles. The HTML of the letter keeps naming them by their attachments.
 */
export const writePictureStyles = (attachments: readonly ComposerAttachment[]): string =>
  [PLACE_STYLE, ...attachments.map(writePictureStyle)].join('\n');
