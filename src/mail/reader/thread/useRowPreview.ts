/*
 * Derives a thread row's preview text from its intro and encryption type, and from whether its
 * sender is among the user's own addresses in the store.
 */
import { useMemo } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { getCurrentIntro } from '@/mail/bodies/messagePreview';
import { collectOwnAddresses } from '@/mail/people/people';
import { useAppSelector } from '@/store/hooks';
import type { ThreadRow } from './types';

/** The beginning of a message, or the kind of its encryption. */
export function useRowPreview({ from, intro = '', encryptionType }: ThreadRow): string {
  const ownAddress = useAppSelector(userSelectors.getMainAddress);
  const aliases = useAppSelector(({ alias }) => alias.data);
  // A row without a sender gives an empty string. As a string it compares by value in the memo's
  // dependencies, even when `from` is a new object.
  const sender = from?.address.toLowerCase() ?? '';
  return useMemo(() => {
    const isMyAddress = collectOwnAddresses(ownAddress, aliases).has(sender);
    return getCurrentIntro({ intro, isMyAddress, encryption: encryptionType });
  }, [ownAddress, aliases, sender, intro, encryptionType]);
}
