import { useRef, useState } from 'react';
import { LayoutAnimation } from 'react-native';
import { guardAccount } from '@/accounts/accountGuard';
import { useMailChanges } from '@/mail/changes/useMailChanges';
import { messageApi } from '@/mail/lists/messageApi';
import { useIsOpen, useStableCallback } from '@/ui/hooks';
import { showErrorToast } from '@/ui/toasts';
import type { ThreadRow } from './types';

type Folding = 'folded' | 'preparing' | 'unfolded';

const { useLazyQuery, useQueryState } = messageApi.endpoints.getMessage;

const moveGently = () => LayoutAnimation.configureNext(LayoutAnimation.Presets.easeInEaseOut);

/** Folds and unfolds a message of the thread. It is loaded first, and marked as read when it unfolds. */
export function useFolding(row: ThreadRow, onFold: (row: ThreadRow) => void) {
  const { mailbox, id } = row;
  const mail = useMailChanges();
  const [folding, setFolding] = useState<Folding>('folded');
  const [fetchMessage] = useLazyQuery();
  // Also finds the message when it was loaded elsewhere, and follows its changes.
  const { data: full } = useQueryState({ mailbox, id });
  /** Marks the message as read only once, so that the user can mark it unread again. */
  const wasRead = useRef(false);
  const isOpen = useIsOpen();

  const unfold = useStableCallback(async () => {
    if (folding === 'preparing') return;
    const account = guardAccount();
    setFolding('preparing');
    const { data } = await fetchMessage({ mailbox, id }, true);
    if (!isOpen() || !account.isCurrent()) return;
    moveGently();
    setFolding(data ? 'unfolded' : 'folded');
    if (!data) showErrorToast('This message could not be loaded. Please try again.');
    if (!data || row.seen || wasRead.current) return;
    wasRead.current = true;
    void mail.setSeen([row], true);
  });

  const fold = useStableCallback(() => {
    moveGently();
    setFolding('folded');
    onFold(row);
  });

  return { state: folding, full, unfold, fold };
}
