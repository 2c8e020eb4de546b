import { useEffect, useState } from 'react';
import { hasRenderableMessageBody } from '@/mail/bodies/messageBody';
import type { FullMessage } from '@/mail/records';

const MAX_TRIES = 3;
const STEP_MS = 350;

/**
 * The service sometimes delivers a new message a moment before its body. An unsealed message without a body is
 * therefore requested a few more times; meanwhile it is shown as empty. Bodies of system messages may lie on another
 * host.
 */
export function useFullBody(
  message: FullMessage | undefined,
  { isFetching, isError, refetch }: { isFetching: boolean; isError: boolean; refetch: () => unknown },
): void {
  const [tries, setTries] = useState(0);
  const isPlain = message !== undefined && !message.encrypted && !message.encryptionType;
  const hasOwnBody = isPlain && !message.templateData?.url;
  const isWanting = hasOwnBody && !isError && !hasRenderableMessageBody(message);
  const isWaiting = isWanting && tries < MAX_TRIES;

  useEffect(() => {
    if (!isWaiting || isFetching) return;
    const timer = setTimeout(
      () => {
        setTries(tries + 1);
        refetch();
      },
      STEP_MS * (tries + 1),
    );
    return () => clearTimeout(timer);
  }, [isWaiting, isFetching, tries, refetch]);
}
