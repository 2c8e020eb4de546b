import { COMPOSER_DEFAULT_HTML } from '@/mail/outbox/html/composerHtml';
import type { RecipientField } from '@/mail/outbox/sending/sendForm';
import type { ComposerForm, ComposerRecipient, FromOption } from '@/mail/outbox/types';
import { STANDARD_ENCRYPTION } from './encryption/encryptionState';

/** Changes arrive late and in bursts: each builds on the form as it is then. */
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

/** The same ones again leave the form as it is. Too many are told of when they are entered or sent, never cut off. */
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

/** Whether somebody has a key says nothing of his address: each has a mark of its own. */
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
