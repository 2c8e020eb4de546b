import { useEffect, useState } from 'react';
import { Button } from '@/ui/controls';
import { StepPage } from '../../wizard/StepPage';
import { describeLockout, getSecondsLeft, type Lockout } from '../lockout';

interface LockedStepProps {
  /** Null when the lockout is over. */
  lockout: Lockout | null;
  onTryAgain: () => void;
}

export function LockedStep({ lockout, onTryAgain }: LockedStepProps) {
  const [now, setNow] = useState(Date.now);
  const secondsLeft = lockout ? getSecondsLeft(lockout, now) : 0;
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
