import type { Person } from '@/mail/records';

interface AnsweredMessage {
  from?: Partial<Person>;
  replyTo?: readonly Partial<Person>[];
  to?: readonly Partial<Person>[];
  cc?: readonly Partial<Person>[];
}

export interface ReplyRecipients {
  to: Person[];
  cc: Person[];
}

export type ReplyMode = 'reply' | 'replyAll';

const normalize = (address: string) => address.trim().toLowerCase();

/** Every address that is the user's, as `getReplyRecipients` compares them. */
export function collectReplyAddresses(addresses: readonly (string | null | undefined)[]): Set<string> {
  return new Set(addresses.map((address) => normalize(address ?? '')).filter(Boolean));
}

function toRecipient({ name, address = '' }: Partial<Person>): Person {
  const own = address.trim();
  return { name: name || own, address: own };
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
  const isOwn = !sender?.address || ownAddresses.has(normalize(sender.address));
  const answered = replyToList.some(({ address }) => address) ? replyToList : sender ? [sender] : [];

  const kept = new Set(ownAddresses);
  const keep = ({ address }: Person) => {
    const known = normalize(address);
    if (!known || kept.has(known)) return false;
    kept.add(known);
    return true;
  };
  const primary = isOwn ? toList : answered;
  if (mode !== 'replyAll') return { to: primary.filter(keep), cc: [] };
  return {
    to: (isOwn ? toList : [...primary, ...toList]).filter(keep),
    cc: cc.map(toRecipient).filter(keep),
  };
}
