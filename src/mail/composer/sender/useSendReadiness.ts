import { useLayoutEffect, useRef, useState } from 'react';
import { findSendObstacle } from '@/mail/outbox/sending/sendForm';
import type { ComposerForm } from '@/mail/outbox/types';
import { isOnline } from '@/platform/connectivity';
import { useStableCallback } from '@/ui/hooks';

interface ReadinessOptions {
  form: ComposerForm;
  /** False when the writer wants to change something first. */
  settleSender: () => Promise<boolean>;
  awaitSignature: () => Promise<void>;
  send: () => Promise<void>;
}

/**
 * Stands before the sending of a letter: Send waits until it is known who writes and how they sign, for as long as the
 * service may take to say so. What it finds is in the form by then.
 */
export function useSendReadiness({ form, settleSender, awaitSignature, send }: ReadinessOptions) {
  const [isSettling, setSettling] = useState(false);
  const isPressed = useRef(false);
  const awaitDrawing = useDrawing();

  const settle = async (): Promise<boolean> => {
    isPressed.current = true;
    setSettling(true);
    try {
      if (!(await settleSender())) return false;
      await awaitSignature();
      await awaitDrawing();
      return true;
    } finally {
      isPressed.current = false;
      setSettling(false);
    }
  };

  const handleSend = useStableCallback(async () => {
    if (isPressed.current) return;
    // What else is wrong with the letter is told first, and at once.
    const canLeave = findSendObstacle(form, Date.now()) === null && isOnline();
    if (!canLeave || (await settle())) await send();
  });
  return { handleSend, isSettling };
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
