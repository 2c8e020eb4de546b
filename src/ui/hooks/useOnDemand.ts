import { useEffect, useRef, useState } from 'react';
import { useStableCallback } from './useStableCallback';

/**
 * For sheets and other parts that few users open: they are mounted only when needed. The second value mounts them. It
 * resolves when they are mounted or the screen has closed.
 */
export function useOnDemand(): [isMounted: boolean, mount: () => Promise<void>] {
  const [isMounted, setMounted] = useState(false);
  const waiting = useRef<(() => void)[]>([]);
  const answer = useStableCallback(() => {
    for (const settle of waiting.current.splice(0)) settle();
  });
  useEffect(() => {
    if (isMounted) answer();
  }, [isMounted, answer]);
  useEffect(() => answer, [answer]);

  const mount = useStableCallback(async () => {
    if (isMounted) return;
    setMounted(true);
    await new Promise<void>((settle) => waiting.current.push(settle));
  });
  return [isMounted, mount];
}
