import { COMPOSER_DEFAULT_HTML } from '@/mail/outbox/html/composerHtml';
import type { RecipientField } from '@/mail/outbox/sending/sendForm';
import type { ComposerForm, ComposerRecipient, FromOption } from '@/mail/outbox/types';
import { STANDARD_ENCRYPTION } from './encryption/encryptionState';

/** Changes may arrive late and several at once, so each is applied to the form as it is at that moment. */
export type UpdateForm = (change: (form: ComposerForm) => ComposerForm) => void;

export const createComposerForm = (selectedFrom: FromOption): ComposerForm => ({
  selectedFrom,
  to: [],
  cc: [],
  bcc: [],
  subject: '',
  html: COMPOSER_DEFAULT_HTML,
  blockquoteHtml: null,
  attachments: [],
  encryption: STANDARD_ENCRYPTION,
});

const isSame = (a: ComposerRecipient, b: ComposerRecipient | undefined) =>
  a.address === b?.address &&
  a.name === b.name &&
  a.valid === b.valid &&
  Boolean(a.lacksKey) === Boolean(b.lacksKey);

/**
 * Returns the same form if the recipients are the same. The field and Send report too many recipients; none is cut off
 * here.
 */
export function changeRecipients(
  form: ComposerForm,
  field: RecipientField,
  recipients: readonly ComposerRecipient[],
): ComposerForm {
  const before = form[field];
  const isUnchanged =
    recipients.length === before.length && recipients.every((one, index) => isSame(one, before[index]));
  return isUnchanged ? form : { ...form, [field]: [...recipients] };
}

const FIELDS = ['to', 'cc', 'bcc'] as const;

/** A recipient without a public key is marked separately from one whose address is invalid. */
export function markKeyless(form: ComposerForm, keyless: readonly string[]): ComposerForm {
  return FIELDS.reduce(
    (marked, field) =>
      changeRecipients(
        marked,
        field,
        form[field].map((recipient) => ({ ...recipient, lacksKey: keyless.includes(recipient.address) })),
      ),
    form,
  );
}
