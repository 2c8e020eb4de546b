import { escapeHtml } from '@/html/escapeHtml';
import { holdImagesToWidth } from '@/html/imageWidth';
import { withoutStyleSheets } from '@/html/quotedHtml';
import { nameFile } from '../files/textPictures';
import type { ComposerForm } from '../types';
import { buildComposerDeliveryHtml } from './deliveryHtml';
import { joinDraftParts } from './draftHtml';

/** Which parts of a letter are sent, and which are stored in a draft. */

type Quoting = Pick<ComposerForm, 'blockquoteHtml' | 'isQuoteSealed'>;

/**
 * The composer's pictures refer to a file by its id. The ids change when the letter is sent or stored, so there the
 * pictures refer to the file's content id.
 */
const nameFiles = (html: string, attachments: ComposerForm['attachments']) =>
  attachments.reduce(
    (named, file) =>
      file.cid ? named.replaceAll(nameFile(file), () => `"cid:${escapeHtml(file.cid!)}"`) : named,
    html,
  );

/** The quote as it is sent. Text from user-to-user mail is quoted only in user-to-user mail. */
export const getTravellingQuote = ({
  blockquoteHtml,
  isQuoteSealed,
  encryption,
}: Quoting & Pick<ComposerForm, 'encryption'>): string | null =>
  isQuoteSealed && encryption.encryptionType !== 'Vorlix encryption' ? null : blockquoteHtml;

/** The body of a letter that is sent. Its pictures are never wider than the page. */
export const getDeliveryHtml = (form: ComposerForm): string =>
  nameFiles(
    buildComposerDeliveryHtml(holdImagesToWidth(withoutStyleSheets(form.html)), getTravellingQuote(form)),
    form.attachments,
  );

/**
 * The quote as it is stored. Drafts at the service aren't encrypted, so text from encrypted mail is stored neither
 * there nor on the device.
 */
export const getStoredQuote = ({ blockquoteHtml, isQuoteSealed }: Quoting) =>
  isQuoteSealed ? null : blockquoteHtml;

/** The main part as it is edited, and the quote behind it. */
export const getDraftHtml = (form: ComposerForm): string =>
  nameFiles(joinDraftParts(withoutStyleSheets(form.html), getStoredQuote(form)), form.attachments);
