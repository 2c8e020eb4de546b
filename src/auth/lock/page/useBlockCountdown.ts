import { useEffect, useState } from 'react';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { formatPinBlockRemaining, getBlockEnd } from '../pin';
import { securitySelectors } from '../securitySelectors';
import { securityActions } from '../securitySlice';

const TICK_MS = 1000;

/** Says how long PIN entry stays blocked, '' while it is not, and ends the block when its time is over. */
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
      // It is over, or the clock that it was begun by has been set right.
      if (getBlockEnd(blockUntil, present) !== blockUntil) dispatch(securityActions.checkBlockStatus());
    };
    tick();
    const timer = setInterval(tick, TICK_MS);
    return () => clearInterval(timer);
  }, [dispatch, isBlocked, blockUntil]);

  if (!isBlocked || blockUntil === undefined) return '';
  return `Too many attempts. Try again in ${formatPinBlockRemaining(blockUntil - now)}`;
}
