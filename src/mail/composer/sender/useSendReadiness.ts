import { useLayoutEffect, useRef, useState } from 'react';
import { useStableCallback } from '@/ui/hooks';

interface ReadinessOptions {
  /** Resolves to false if the user wants to change something before sending. */
  settleSender: () => Promise<boolean>;
  awaitSignature: () => Promise<void>;
}

/** Returns a function that Send awaits: it resolves when sender and signature are known and in the form. */
export function useSendReadiness({ settleSender, awaitSignature }: ReadinessOptions) {
  const awaitDrawing = useDrawing();
  return useStableCallback(async () => {
    const isReady = await settleSender();
    if (isReady) await awaitSignature();
    await awaitDrawing();
    return isReady;
  });
}

/** Returns a function that resolves after all earlier changes of state have been rendered. */
function useDrawing(): () => Promise<void> {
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
