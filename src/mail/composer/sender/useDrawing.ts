import { useLayoutEffect, useRef, useState } from 'react';
import { useStableCallback } from '@/ui/hooks';

/** Returns a function that resolves after all earlier changes of state have been rendered. */
export function useDrawing(): () => Promise<void> {
  const waiting = useRef<(() => void)[]>([]);
  const [, draw] = useState<object>();
  const answer = useStableCallback(() => {
    for (const tell of waiting.current.splice(0)) tell();
  });
  useLayoutEffect(answer);
  useLayoutEffect(() => answer, [answer]);
  return useStableCallback(
    () =>
      new Promise<void>((resolve) => {
        waiting.current.push(resolve);
        draw({});
      }),
  );
}
