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
import { isAddress } from '../fields/recipientEntry';

/** What the opened message fills in; what it doesn't name stays as it is. */
type Filled = Partial<Omit<ComposerForm, 'encryption' | 'selectedFrom'>>;

interface Head {
  form: Filled;
  encryption: Partial<EncryptionState>;
}

const UNKNOWN_SENDER: Person = { name: 'Unknown', address: 'unknown@vorlix.example' };

/** What the user typed into a draft may still have to be corrected. */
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

/** User-to-user mail is answered in kind, and a draft goes on as it was chosen. */
function carryEncryption(mode: ComposerMode, data: ComposerData, password: string): Partial<EncryptionState> {
  if (carriesV2V(data)) return { encryptionType: 'Vorlix encryption', isLocked: mode !== 'draft' };
  if (mode !== 'draft' || data.originalEncryptionType !== 'password') return {};
  const { hint, expiration = '' } = data;
  return { encryptionType: 'Encrypt by password', passwordSettings: { password, hint, expiration } };
}

function buildQuote(mode: ComposerMode, data: ComposerData, now: Date): string | undefined {
  const { body, subject = '', originalFrom = UNKNOWN_SENDER, originalTo = [], originalSubject } = data;
  // The answer to mail that a password protects is none itself.
  if (!body || data.originalEncryptionType === 'password') return undefined;
  const quoted = { from: originalFrom, date: data.originalDate ?? now.toISOString(), html: body };
  return mode === 'forward'
    ? mobileGenerateForward({ ...quoted, to: originalTo, subject: originalSubject || subject })
    : mobileGenerateBlockquote(quoted);
}

function splitDraft({ body, blockquoteHtml, isQuoteSealed }: ComposerData): Filled {
  // A letter that comes back from its way says itself what it quotes.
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
 * What stands above the text, which the first frame shows. `password` opens the mail of a letter that came back; a stored
 * draft has none.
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

/** The text, what it quotes and its files. Long mail takes its time. */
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
  if (!isReply && data.attachments?.length) form.attachments = data.attachments.map(toAttachment);
  return form;
}
