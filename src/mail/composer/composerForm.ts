import { STANDARD_ENCRYPTION } from './encryption/encryptionState';
import { COMPOSER_DEFAULT_HTML } from './html/composerHtml';
import { COMPOSER_RECIPIENT_LIMITS, type RecipientField } from './sending/sendForm';
import type { ComposerForm, ComposerRecipient, FromOption } from './types';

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

/** As many as the field takes. The same ones again leave the form as it is. */
export function changeRecipients(
  form: ComposerForm,
  field: RecipientField,
  recipients: readonly ComposerRecipient[],
): ComposerForm {
  const next = recipients.slice(0, COMPOSER_RECIPIENT_LIMITS[field]);
  const before = form[field];
  const isUnchanged = next.length === before.length && next.every((one, index) => isSame(one, before[index]));
  return isUnchanged ? form : { ...form, [field]: next };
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
