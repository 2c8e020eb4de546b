import { useEffect, useState } from 'react';
import { Button } from '@/ui/controls';
import { StepPage } from '../../frame/StepPage';
import { describeLockout, getSecondsLeft } from './lockoutText';

interface LockedStepProps {
  /** In milliseconds since the epoch. */
  lockedUntil: number;
  onTryAgain: () => void;
}

export function LockedStep({ lockedUntil, onTryAgain }: LockedStepProps) {
  const [now, setNow] = useState(Date.now);
  const secondsLeft = getSecondsLeft(lockedUntil, now);
  const isOver = secondsLeft === 0;
  useEffect(() => {
    if (isOver) return;
    const tick = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(tick);
  }, [isOver]);

  return (
    <StepPage
      title="Sign-in is temporarily blocked"
      subtitle={describeLockout(secondsLeft)}
      footer={<Button title="Try again" fullWidth disabled={!isOver} onPress={onTryAgain} />}
    />
  );
}
