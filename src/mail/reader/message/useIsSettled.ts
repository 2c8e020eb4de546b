import { useEffect, useState } from 'react';
import { runWhenIdle } from '@/platform/idle';

/** False while the screen is still coming in: nothing heavy may hold that up. */
export function useIsSettled(): boolean {
  const [isSettled, setSettled] = useState(false);
  useEffect(() => runWhenIdle(() => setSettled(true)), []);
  return isSettled;
}
