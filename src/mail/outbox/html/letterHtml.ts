import { escapeHtml } from '@/html/escapeHtml';
import { withoutStyleSheets } from '@/html/quotedHtml';
import type { ComposerForm } from '../types';
import { buildComposerDeliveryHtml } from './deliveryHtml';
import { joinDraftParts } from './draftHtml';

/** What of a letter goes where. */

type Quoting = Pick<ComposerForm, 'blockquoteHtml' | 'isQuoteSealed'>;

/** Once somebody has received it, its files have other names: what stays is the sign that each was sent with. */
const nameFiles = (html: string, attachments: ComposerForm['attachments']) =>
  attachments.reduce(
    (named, { id, cid }) =>
      cid ? named.replaceAll(`"attachment:${id}"`, () => `"cid:${escapeHtml(cid)}"`) : named,
    html,
  );

/** Where user-to-user mail is quoted, the quote is as sealed as the mail was: no other letter takes it along. */
export const getTravellingQuote = ({
  blockquoteHtml,
  isQuoteSealed,
  encryption,
}: Quoting & Pick<ComposerForm, 'encryption'>): string | null =>
  isQuoteSealed && encryption.encryptionType !== 'Vorlix encryption' ? null : blockquoteHtml;

/** The body of a letter that is sent. */
export const getDeliveryHtml = (form: ComposerForm): string =>
  nameFiles(
    buildComposerDeliveryHtml(withoutStyleSheets(form.html), getTravellingQuote(form)),
    form.attachments,
  );

/** Drafts lie open at the service, and copies on the device: what was sealed is in neither. */
export const getStoredQuote = ({ blockquoteHtml, isQuoteSealed }: Quoting) =>
  isQuoteSealed ? null : blockquoteHtml;

/** The main part as it is edited, and the quote behind it. */
export const getDraftHtml = (form: ComposerForm): string =>
  nameFiles(joinDraftParts(withoutStyleSheets(form.html), getStoredQuote(form)), form.attachments);
