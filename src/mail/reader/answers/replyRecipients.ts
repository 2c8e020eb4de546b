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

/** The user's own addresses, normalised for `getReplyRecipients`. */
export function collectReplyAddresses(addresses: readonly (string | null | undefined)[]): Set<string> {
  return new Set(addresses.map((address) => normalize(address ?? '')).filter(Boolean));
}

function toRecipient({ name, address = '' }: Partial<Person>): Person {
  const own = address.trim();
  return { name: name || own, address: own };
}

/**
 * The recipients of an answer. An answer to a message that the user wrote goes to that message's recipients. Each
 * address appears once, and the user's own are left out.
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
