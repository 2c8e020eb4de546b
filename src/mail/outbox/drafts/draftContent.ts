import type { Person } from '@/mail/records';
import { hasComposerMeaningfulContent } from '../html/composerHtml';
import { getStoredQuote } from '../html/letterHtml';
import type { ComposerForm } from '../types';

/**
 * The address that the draft is stored under. If the user no longer has the one that it was written from, that one stays
 * until the user chooses another.
 */
export const getDraftSender = ({ undecided, selectedFrom }: ComposerForm): Person => {
  const { name, address } = undecided?.from ?? selectedFrom;
  return { name, address };
};

const describePerson = ({ address, name }: Person) => [address, name];

/** All but the text, which may be long. */
function describeFrame(form: ComposerForm): string {
  const { to, cc, bcc, subject, attachments, encryption } = form;
  const { encryptionType, passwordSettings } = encryption;
  return JSON.stringify([
    describePerson(getDraftSender(form)),
    [to, cc, bcc].map((people) => people.map(describePerson)),
    subject,
    attachments.map(({ id, filename, size, type }) => [id, filename, size, type]),
    [encryptionType, passwordSettings?.hint ?? '', passwordSettings?.expiration ?? ''],
  ]);
}

/** Whether both forms would give the same draft. */
export const saysTheSame = (one: ComposerForm, other: ComposerForm): boolean =>
  one.html === other.html &&
  (getStoredQuote(one) || '') === (getStoredQuote(other) || '') &&
  describeFrame(one) === describeFrame(other);

/** Whether the user has written nothing. The quote doesn't count. */
export function isDraftEmpty({ to, cc, bcc, subject, html, attachments }: ComposerForm): boolean {
  const isAddressed = to.length + cc.length + bcc.length > 0;
  return !isAddressed && attachments.length === 0 && !subject.trim() && !hasComposerMeaningfulContent(html);
}

/** Includes pasted pictures, which are part of the text. */
export const getTextLength = ({ html, blockquoteHtml }: ComposerForm) =>
  html.length + (blockquoteHtml?.length ?? 0);

/** With more bytes than this a letter is saved less often. */
const LIGHT_BYTES = 1024 * 1024;

export const isHeavy = (form: ComposerForm): boolean =>
  form.attachments.reduce((bytes, { size }) => bytes + size, getTextLength(form)) > LIGHT_BYTES;
