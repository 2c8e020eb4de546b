import { guardAccount } from '@/accounts/accountGuard';
import { refetchAddresses } from '@/addresses/aliases/refetchAddresses';
import type { AliasRecord } from '@/addresses/types';
import { messageApi } from '@/mail/lists/messageApi';
import type { MessageRequest } from '@/mail/lists/messageQueries';
import type { FromOption } from '@/mail/outbox/types';
import type { ComposerRouteParams } from '@/mail/routeParams';
import type { AppThunk } from '@/store/state';
import { toOption } from './fromOptions';

/** Which of the user's addresses a letter should be sent from, as far as the letter tells. */
export type WantedSender =
  /** A draft keeps the address that it was written from. */
  | { address: string }
  /** An answer is sent from the address that the original was sent to. This is the id of that address. */
  | { answeredId: string }
  /** The device doesn't know yet which address this message was sent to, and has to read it. */
  | { answered: MessageRequest };

export type SenderFinding =
  /** `sender` is undefined for the main address. */
  | { kind: 'found'; sender?: FromOption }
  /** `isCertain`: the service has confirmed that the account doesn't have this address. */
  | { kind: 'missing'; isCertain: boolean };

/** Returns null if the letter is sent from the main address unless the user chooses another. */
export function getWantedSender({ mode, data }: ComposerRouteParams): WantedSender | null {
  if (!data || !mode || mode === 'new') return null;
  const { from, replyFromAddressId, mailboxId, replyToId } = data;
  if (mode === 'draft') return from?.address ? { address: from.address } : null;
  if (replyFromAddressId) return { answeredId: replyFromAddressId };
  return mailboxId && replyToId ? { answered: { mailbox: mailboxId, id: Number(replyToId) } } : null;
}

/** Answers are not sent from hidden aliases or deactivated addresses, but from the main address instead. */
const canAnswer = ({ active, main, addressType }: AliasRecord) =>
  active && !main && addressType !== 'hidden-alias';

/**
 * Returns undefined if the list lacks the address: the list may be old or still loading, or the address was deleted.
 */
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

/** Reads the addresses again if this device doesn't know the wanted one: another device may have created it. */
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
