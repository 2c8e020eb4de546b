import { guardAccount } from '@/accounts/accountGuard';
import { refetchAddresses } from '@/addresses/aliases/refetchAddresses';
import type { AliasRecord } from '@/addresses/types';
import { messageApi } from '@/mail/lists/messageApi';
import type { MessageRequest } from '@/mail/lists/messageQueries';
import type { FromOption } from '@/mail/outbox/types';
import type { ComposerRouteParams } from '@/mail/routeParams';
import type { AppThunk } from '@/store/state';
import { toOption } from './fromOptions';

/** The own address that a letter is to leave from, as the letter names it. */
export type WantedSender =
  /** A draft goes on from the address that it was begun with. */
  | { address: string }
  /** An answer leaves from the address that was written to. */
  | { answeredId: string }
  /** Of this message nobody knows yet at which address it came. */
  | { answered: MessageRequest };

export type SenderFinding =
  /** Without a sender it is the main address. */
  | { kind: 'found'; sender?: FromOption }
  /** `isCertain`: the service has just said that the account has no such address. */
  | { kind: 'missing'; isCertain: boolean };

/** Null for a letter that leaves from the main address unless its writer chooses another. */
export function getWantedSender({ mode, data }: ComposerRouteParams): WantedSender | null {
  if (!data || !mode || mode === 'new') return null;
  const { from, replyFromAddressId, mailboxId, replyToId } = data;
  if (mode === 'draft') return from?.address ? { address: from.address } : null;
  if (replyFromAddressId) return { answeredId: replyFromAddressId };
  return mailboxId && replyToId ? { answered: { mailbox: mailboxId, id: Number(replyToId) } } : null;
}

/** Nobody answers from an address that hides them, or from one that is switched off: the main one does. */
const canAnswer = ({ active, main, addressType }: AliasRecord) =>
  active && !main && addressType !== 'hidden-alias';

/** Undefined where the list lacks the address: then it is old or still loading, or the address is gone. */
export function matchSender(
  wanted: WantedSender,
  mainAddress: string | undefined,
  addresses: readonly AliasRecord[],
): SenderFinding | undefined {
  if ('answered' in wanted) return undefined;
  if ('address' in wanted && wanted.address === mainAddress) return { kind: 'found' };
  const own = addresses.find(({ id, address }) =>
    'address' in wanted ? address === wanted.address : id === wanted.answeredId,
  );
  if (!own) return undefined;
  const isUsed = 'address' in wanted ? !own.main : canAnswer(own);
  return { kind: 'found', sender: isUsed ? toOption(own.id, own.name, own.address) : undefined };
}

/** Reads the addresses anew, once, where this device doesn't know the wanted one: another may have made it. */
export const findSender =
  (wanted: WantedSender): AppThunk<Promise<SenderFinding>> =>
  async (dispatch, getState) => {
    const guard = guardAccount(getState);
    if ('answered' in wanted) {
      const message = await dispatch(
        messageApi.endpoints.getMessage.initiate(wanted.answered, { subscribe: false }),
      );
      if (!message.data) return { kind: 'missing', isCertain: false };
      const { address: answeredId } = message.data;
      return answeredId ? dispatch(findSender({ answeredId })) : { kind: 'found' };
    }
    const match = () => matchSender(wanted, getState().user.data?.address, getState().alias.data);
    const known = match();
    if (known) return known;
    const isRead = await dispatch(refetchAddresses());
    if (!guard.isCurrent()) return { kind: 'missing', isCertain: false };
    return match() ?? { kind: 'missing', isCertain: isRead };
  };
