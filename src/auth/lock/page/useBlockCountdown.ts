import { useEffect, useState } from 'react';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { formatPinBlockRemaining, getBlockEnd } from '../pin';
import { securitySelectors } from '../securitySelectors';
import { securityActions } from '../securitySlice';

const TICK_MS = 1000;

/** Returns a text with the time left until PIN entry is allowed again, '' without a block. Ends the block in time. */
export function useBlockCountdown(): string {
  const dispatch = useAppDispatch();
  const isBlocked = useAppSelector(securitySelectors.isBlocked);
  const blockUntil = useAppSelector(securitySelectors.getBlockUntil);
  const [now, setNow] = useState(Date.now);

  useEffect(() => {
    if (!isBlocked || blockUntil === undefined) return;
    const tick = () => {
      const present = Date.now();
      setNow(present);
      // The block has ended, or the device's clock was wrong when it began.
      if (getBlockEnd(blockUntil, present) !== blockUntil) dispatch(securityActions.checkBlockStatus());
    };
    tick();
    const timer = setInterval(tick, TICK_MS);
    return () => clearInterval(timer);
  }, [dispatch, isBlocked, blockUntil]);

  if (!isBlocked || blockUntil === undefined) return '';
  return `Too many attempts. Try again in ${formatPinBlockRemaining(blockUntil - now)}`;
}
