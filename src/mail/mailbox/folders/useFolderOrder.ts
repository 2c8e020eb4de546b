/*
 * Keeps the newest folder order in a ref, so that setting it redraws nothing, until an explicit
 * save or the unmount sends it.
 */
import { useEffect, useRef, useState } from 'react';
import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { waitForEnd } from '@/api/changes';
import { useAppDispatch } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { saveFolderOrder } from './saveFolderOrder';

/** Holds the order while the user drags folders, and saves it when the user is done or leaves the screen. */
export function useFolderOrder() {
  const dispatch = useAppDispatch();
  const pending = useRef<{ ids: string[]; guard: AccountGuard } | null>(null);
  const [orderResetToken, setResetToken] = useState(0);

  const save = useStableCallback(async () => {
    const order = pending.current;
    // Emptied before the request, so that the save on unmount finds nothing to send a second time.
    pending.current = null;
    if (!order?.guard.isCurrent()) return;
    const { kind } = await waitForEnd(dispatch(saveFolderOrder(order.ids)));
    // Only a failure raises the token, which lets the caller notice that the order was not saved.
    if (kind === 'failed') setResetToken((token) => token + 1);
  });
  useEffect(() => () => void save(), [save]);

  const setOrder = useStableCallback((ids: string[]) => {
    pending.current = { ids, guard: guardAccount() };
  });
  return { setOrder, save, orderResetToken };
}
