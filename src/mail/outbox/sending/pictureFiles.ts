import { readPictureType } from '@/attachments/fileTypes';
import { escapeHtml } from '@/html/escapeHtml';
import { MarkupReader } from '@/html/markup';
import { TextChanges } from '@/html/textChanges';

import type { ReadFile } from '../files/attachmentContent';
import { getFingerprint } from '../files/fingerprint';
import { nameFile } from '../files/textPictures';
import { getTravellingQuote } from '../html/letterHtml';
import { getDecodedSize } from '../requests/letterMark';
import type { ComposerAttachment, ComposerForm } from '../types';

/** The beginning of a picture's address, up to its content. */
const DATA_ADDRESS = /^data:(image\/([a-z\d.-]+)[^;,]*)(?:;[^;,]*)*;base64,/i;
const LONGEST_BEGINNING = 200;
const BASE64 = /^[A-Za-z\d+/]+={0,2}$/;

export type LetterBody = Pick<ComposerForm, 'html' | 'blockquoteHtml' | 'attachments'>;

/**
 * Pasted pictures are part of the text, as `data:` addresses, which many mail programs don't show. So those of an
 * unencrypted letter travel as files that its text names. A picture that appears twice is one file.
 */
export async function makePictureFiles(letter: ComposerForm): Promise<LetterBody> {
  const files = new Map<string, ComposerAttachment>();
  const html = await takePictures(letter.html, files);
  const quote = getTravellingQuote(letter);
  const blockquoteHtml = quote && (await takePictures(quote, files));
  return { html, blockquoteHtml, attachments: [...letter.attachments, ...files.values()] };
}

/** Puts the pictures that are files into the text: a letter with a password has no files. */
export async function embedPictureFiles(letter: ComposerForm, read: ReadFile): Promise<LetterBody> {
  let { html } = letter;
  let blockquoteHtml = getTravellingQuote(letter);
  for (const file of letter.attachments) {
    const content = await read(file);
    const address = `"${escapeHtml(`data:${readPictureType(content, file.type)};base64,${content}`)}"`;
    const embed = (text: string) => text.replaceAll(nameFile(file), () => address);
    html = embed(html);
    blockquoteHtml &&= embed(blockquoteHtml);
  }
  return { html, blockquoteHtml, attachments: [] };
}

async function takePictures(html: string, files: Map<string, ComposerAttachment>): Promise<string> {
  const reader = new MarkupReader(html);
  const changes = new TextChanges(html);
  while (reader.next()) {
    const source = reader.kind === 'open' && reader.name === 'img' && reader.findAttribute('src');
    if (!source) continue;
    const { start, end, valueStart, valueEnd } = source;
    const beginning = html.slice(valueStart, Math.min(valueEnd, valueStart + LONGEST_BEGINNING));
    const [address = '', type = '', format = ''] = DATA_ADDRESS.exec(beginning) ?? [];
    const content = html.slice(valueStart + address.length, valueEnd);
    // The service would refuse a letter with a damaged file.
    if (!address || content.length % 4 !== 0 || !BASE64.test(content)) continue;
    const id = await getFingerprint(content);
    const file = files.get(id) ?? {
      id,
      filename: `image-${files.size + 1}.${format}`,
      size: getDecodedSize(content),
      uri: '',
      type,
      content,
      contentDisposition: 'inline',
      cid: `${id.slice(0, 32)}@vorlix`,
    };
    files.set(id, file);
    changes.replace(start, end, `src="attachment:${id}"`);
  }
  return changes.finish();
}
