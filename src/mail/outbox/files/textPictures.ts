import { saysNothing } from '@/attachments/fileTypes';
import type { ComposerAttachment, ComposerForm } from '../types';

/**
 * Pictures of the text that are files of the letter: those of a forwarded message, and of a draft that another mail
 * program or the service has made. The text names them by their ids. The list of attachments doesn't have them, and they
 * leave the letter with the text that names them.
 */

type File = Pick<ComposerAttachment, 'contentDisposition'>;

const isTextPicture = ({ contentDisposition }: File): boolean => contentDisposition === 'inline';

/** The files that the user sees as attached. */
export const listAttached = <Listed extends File>(files: readonly Listed[]): Listed[] =>
  files.filter((file) => !isTextPicture(file));

export const nameFile = ({ id }: Pick<ComposerAttachment, 'id'>): string => `"attachment:${id}"`;

const isNamed = (file: ComposerAttachment, { html, blockquoteHtml }: Partial<ComposerForm>): boolean =>
  [html, blockquoteHtml].some((text) => text?.includes(nameFile(file)));

/** Many mail programs mark every file as a part of the text. So the text itself tells which ones it shows. */
export function markTextPictures(
  files: readonly ComposerAttachment[],
  text: Partial<ComposerForm>,
): ComposerAttachment[] {
  return files.map((file) => {
    const isPicture = file.type.startsWith('image/') || saysNothing(file.type);
    const isShown = isPicture && !!file.cid && isNamed(file, text);
    if (isShown === isTextPicture(file)) return file;
    return { ...file, contentDisposition: isShown ? 'inline' : 'attachment' };
  });
}

/** The composer keeps a picture that the user removes from the text, because an undo brings it back. */
export function withoutRemovedPictures(form: ComposerForm): ComposerForm {
  const attachments = form.attachments.filter((file) => !isTextPicture(file) || isNamed(file, form));
  return attachments.length === form.attachments.length ? form : { ...form, attachments };
}
