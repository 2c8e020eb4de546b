import type { Person } from '@/mail/records';
import { hasComposerMeaningfulContent } from '../html/composerHtml';
import { getStoredQuote } from '../html/letterHtml';
import type { ComposerForm } from '../types';

const toPerson = ({ address, name }: Person): Person => ({ address, name });

/** What a stored draft is compared by: two letters with the same text need no second save. */
export function getDraftSnapshot(form: ComposerForm): string {
  const { encryptionType, passwordSettings } = form.encryption;
  return JSON.stringify({
    from: toPerson(form.selectedFrom),
    to: form.to.map(toPerson),
    cc: form.cc.map(toPerson),
    bcc: form.bcc.map(toPerson),
    subject: form.subject,
    html: form.html,
    blockquoteHtml: getStoredQuote(form) || null,
    attachments: form.attachments.map(({ id, filename, size, type }) => ({ id, filename, size, type })),
    encryptionType,
    hint: passwordSettings?.hint ?? '',
    expiration: passwordSettings?.expiration ?? '',
  });
}

/** Nobody has written anything yet; the quote came by itself. */
export function isDraftEmpty({ to, cc, bcc, subject, html, attachments }: ComposerForm): boolean {
  const isAddressed = to.length + cc.length + bcc.length > 0;
  return !isAddressed && attachments.length === 0 && !subject.trim() && !hasComposerMeaningfulContent(html);
}
