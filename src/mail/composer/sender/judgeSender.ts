import type { FormerAddress } from '@/addresses/known/accountMemory';
import type { AliasRecord } from '@/addresses/types';
import type { FromOption } from '@/mail/outbox/types';
import type { Undecided } from '@/mail/routeParams';
import { toOption } from './fromOptions';

/** What is known of the user's addresses. */
export interface AddressBook {
  main: FromOption;
  addresses: readonly AliasRecord[];
  former: readonly FormerAddress[];
  /** False while the service hasn't listed them since the start: then one may be missing or deactivated by mistake. */
  isCertain: boolean;
}

/** `sender` is the address that the letter would leave from now. */
export type SenderVerdict = { sender: FromOption } & (
  | { is: 'decided' }
  /**
   * The user didn't choose this address. Send asks, and gives the reason. `isMissing`: the wanted one isn't in the list,
   * which may be older than the address.
   */
  | { is: 'doubtful'; reason: string; isMissing?: true }
  | { is: 'unknown' }
);

const describeDeleted = (address: string) => `${address} is not one of your addresses any more.`;

const decide = (sender: FromOption): SenderVerdict => ({ is: 'decided', sender });

/** The address that a draft was written from. */
function judgeStored({ name, address }: NonNullable<Undecided['from']>, book: AddressBook): SenderVerdict {
  if (address === book.main.address) return decide(book.main);
  const own = book.addresses.find((one) => one.address === address);
  if (own) return decide(own.main ? book.main : toOption(own.id, own.name, own.address));
  return book.isCertain
    ? { is: 'doubtful', sender: book.main, reason: describeDeleted(address), isMissing: true }
    : { is: 'unknown', sender: toOption(address, name, address) };
}

/** Answers are not sent from hidden aliases or deactivated addresses by themselves, but from the main address. */
const canAnswer = ({ active, main, addressType }: AliasRecord) =>
  active && !main && addressType !== 'hidden-alias';

function describe({ address, active, addressType }: AliasRecord): string {
  if (!active) return `This conversation uses ${address}, which is deactivated.`;
  const kind = addressType === 'hidden-alias' ? 'your hidden address ' : '';
  return `This conversation uses ${kind}${address}.`;
}

/**
 * Which address a letter leaves from: a draft from the one that it was written from, an answer from the one that was
 * written to. If an answer would leave from another one, the recipient would learn that both belong to the user.
 */
export function judgeSender(
  { from, answered }: Undecided,
  book: AddressBook,
  { isForward = false } = {},
): SenderVerdict {
  const stored = from && judgeStored(from, book);
  if (!answered || (stored && stored.is !== 'decided')) return stored ?? decide(book.main);
  const sender = stored?.sender ?? book.main;
  // Only the main address is ever stored while the sender isn't decided, so the user has chosen this one.
  if (sender.address !== book.main.address) return decide(sender);
  const own = book.addresses.find(({ id }) => id === answered.addressId);
  if (!own) {
    if (!answered.addressId || !book.isCertain) return { is: 'unknown', sender };
    const former = book.former.find(({ id }) => id === answered.addressId);
    const reason = former
      ? describeDeleted(former.address)
      : 'The address that this message was sent to can’t be found among yours.';
    return { is: 'doubtful', sender, reason, isMissing: true };
  }
  if (!stored && canAnswer(own)) return decide(toOption(own.id, own.name, own.address));
  const isSame = sender.address === (own.main ? book.main : own).address;
  if (isForward || isSame) return decide(sender);
  if (!own.active && !book.isCertain) return { is: 'unknown', sender };
  return { is: 'doubtful', sender, reason: describe(own) };
}
