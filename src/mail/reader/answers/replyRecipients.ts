import type { ComposerDataRecipient } from '@/mail/composer/types';

/** Display records call the address `email`, the service's own records `address`. */
export interface LetterPerson {
  name?: string;
  email?: string;
  address?: string;
}

interface AnsweredMessage {
  from?: LetterPerson;
  replyTo?: readonly LetterPerson[];
  to?: readonly LetterPerson[];
  cc?: readonly LetterPerson[];
}

export interface ReplyRecipients {
  to: ComposerDataRecipient[];
  cc: ComposerDataRecipient[];
}

export type ReplyMode = 'reply' | 'replyAll';

const normalize = (address: string) => address.trim().toLowerCase();

/** Every address that is the user's, as `getReplyRecipients` compares them. */
export function collectReplyAddresses(addresses: readonly (string | null | undefined)[]): Set<string> {
  return new Set(addresses.map((address) => normalize(address ?? '')).filter(Boolean));
}

function toRecipient({ name, email, address }: LetterPerson): ComposerDataRecipient {
  const own = (email || address || '').trim();
  return { name: name || own, email: own };
}

/**
 * Whom an answer goes to. An answer to one's own message goes to those who got it. Nobody is named twice, and the user
 * not at all.
 */
export function getReplyRecipients(
  { from, replyTo = [], to = [], cc = [] }: AnsweredMessage,
  mode: ReplyMode,
  ownAddresses: ReadonlySet<string>,
): ReplyRecipients {
  const sender = from && toRecipient(from);
  const toList = to.map(toRecipient);
  const replyToList = replyTo.map(toRecipient);
  const isOwn = !sender?.email || ownAddresses.has(normalize(sender.email));
  const answered = replyToList.some(({ email }) => email) ? replyToList : sender ? [sender] : [];

  const kept = new Set(ownAddresses);
  const keep = ({ email }: ComposerDataRecipient) => {
    const address = normalize(email);
    if (!address || kept.has(address)) return false;
    kept.add(address);
    return true;
  };
  const primary = isOwn ? toList : answered;
  if (mode !== 'replyAll') return { to: primary.filter(keep), cc: [] };
  return {
    to: (isOwn ? toList : [...primary, ...toList]).filter(keep),
    cc: cc.map(toRecipient).filter(keep),
  };
}
