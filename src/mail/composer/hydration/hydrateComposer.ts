import { markTextPictures } from '@/mail/outbox/files/textPictures';
import { COMPOSER_DEFAULT_HTML } from '@/mail/outbox/html/composerHtml';
import { splitComposerDraftHtml } from '@/mail/outbox/html/draftHtml';
import type {
  ComposerAttachment,
  ComposerForm,
  ComposerRecipient,
  EncryptionState,
} from '@/mail/outbox/types';
import { mobileGenerateBlockquote, mobileGenerateForward } from '@/mail/quotes/quotedMessage';
import type { Person } from '@/mail/records';
import type { ComposerData, ComposerDataAttachment, ComposerMode } from '@/mail/routeParams';
import { isAddress } from '../fields/addressList';

/** The fields that the route's data fills in. The others stay as they are. */
type Filled = Partial<Omit<ComposerForm, 'encryption' | 'selectedFrom'>>;

interface Head {
  form: Filled;
  encryption: Partial<EncryptionState>;
}

const UNKNOWN_SENDER: Person = { name: 'Unknown', address: 'unknown@vorlix.example' };

/** A draft may hold an invalid address that the user has not corrected yet. */
const toRecipient = ({ address, name }: Person, mode: ComposerMode): ComposerRecipient => ({
  address,
  name,
  valid: mode !== 'draft' || isAddress(address),
});

const toAttachment = ({
  name,
  mimeType,
  uri = '',
  ...attachment
}: ComposerDataAttachment): ComposerAttachment => ({
  ...attachment,
  filename: name,
  uri,
  type: mimeType || 'application/octet-stream',
});

export const carriesV2V = ({ originalEncryptionType, forceV2V }: ComposerData) =>
  originalEncryptionType === 'v2v' || forceV2V === true;

/** The answer to user-to-user mail is user-to-user mail too. A draft keeps the encryption that the user chose. */
function carryEncryption(mode: ComposerMode, data: ComposerData, password: string): Partial<EncryptionState> {
  if (carriesV2V(data)) return { encryptionType: 'Vorlix encryption', isLocked: mode !== 'draft' };
  if (mode !== 'draft' || data.originalEncryptionType !== 'password') return {};
  const { hint, expiration = '' } = data;
  return { encryptionType: 'Encrypt by password', passwordSettings: { password, hint, expiration } };
}

function buildQuote(mode: ComposerMode, data: ComposerData, now: Date): string | undefined {
  const { body, subject = '', originalFrom = UNKNOWN_SENDER, originalTo = [], originalSubject } = data;
  // The answer to password mail is not encrypted itself, so it must not quote it.
  if (!body || data.originalEncryptionType === 'password') return undefined;
  const quoted = { from: originalFrom, date: data.originalDate ?? now.toISOString(), html: body };
  return mode === 'forward'
    ? mobileGenerateForward({ ...quoted, to: originalTo, subject: originalSubject || subject })
    : mobileGenerateBlockquote(quoted);
}

function splitDraft({ body, blockquoteHtml, isQuoteSealed }: ComposerData): Filled {
  // A letter that comes back from the outbox has its quote in a field of its own.
  if (blockquoteHtml !== undefined) {
    return { html: body || COMPOSER_DEFAULT_HTML, blockquoteHtml, isQuoteSealed };
  }
  if (!body) return {};
  const { html, blockquote } = splitComposerDraftHtml(body);
  return { html, blockquoteHtml: blockquote };
}

const RECIPIENTS = {
  reply: ['to'],
  replyAll: ['to', 'cc'],
  forward: [],
  draft: ['to', 'cc', 'bcc'],
  new: ['to', 'cc', 'bcc'],
} as const satisfies Record<ComposerMode, readonly ('to' | 'cc' | 'bcc')[]>;

/**
 * The fields above the text, which the first frame shows. `password` is that of password mail which comes back from the
 * outbox. A stored draft has none.
 */
export function hydrateHead(mode: ComposerMode, data: ComposerData, password = ''): Head {
  const form: Filled = {};
  for (const field of RECIPIENTS[mode]) {
    const people = data[field];
    if (people) form[field] = people.map((person) => toRecipient(person, mode));
  }
  if (data.subject) form.subject = data.subject;
  return { form, encryption: carryEncryption(mode, data, password) };
}

/** The text, its quote and its attachments. A long message takes time. */
export function hydrateText(mode: ComposerMode, data: ComposerData, now: Date): Filled {
  if (mode === 'new') return {};
  const form: Filled = {};
  if (mode === 'draft') {
    Object.assign(form, splitDraft(data));
  } else {
    const quote = buildQuote(mode, data, now);
    if (quote) form.blockquoteHtml = quote;
    if (quote && carriesV2V(data)) form.isQuoteSealed = true;
  }
  const isReply = mode === 'reply' || mode === 'replyAll';
  if (!isReply && data.attachments?.length) {
    form.attachments = markTextPictures(data.attachments.map(toAttachment), form);
  }
  return form;
}
