import { useEffect, useState } from 'react';
import type { FullMessage } from '@/mail/records';
import { hasRenderableMessageBody } from '../../bodies/messageBody';

const MAX_TRIES = 3;
const STEP_MS = 350;

/**
 * A plain message sometimes comes without its body, which the service has a moment later: it is asked for a few times,
 * while the message stands there as what it mostly is, an empty one. Letters of the service may have theirs elsewhere.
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
