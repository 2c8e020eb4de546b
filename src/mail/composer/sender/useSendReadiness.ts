import { useLayoutEffect, useRef, useState } from 'react';
import { useStableCallback } from '@/ui/hooks';

interface ReadinessOptions {
  /** False when the writer wants to change something first. */
  settleSender: () => Promise<boolean>;
  awaitSignature: () => Promise<void>;
}

/**
 * Send waits until it is known who writes and how they sign, for as long as the service may take to say so. What it finds
 * is in the form by then.
 */
export function useSendReadiness({ settleSender, awaitSignature }: ReadinessOptions) {
  const awaitDrawing = useDrawing();
  return useStableCallback(async () => {
    const isReady = await settleSender();
    if (isReady) await awaitSignature();
    await awaitDrawing();
    return isReady;
  });
}

/** Returns a wait until the screen shows all that has changed before. */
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
