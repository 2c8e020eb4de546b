import { useEffect, useState } from 'react';
import { prepareMobileMessageHtml } from '@/mail/bodies/messageBody';
import type { FullMessage } from '@/mail/records';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { type Opening, openV2VMessage } from '../message/openSealed';

/**
 * Decrypts user-to-user mail of the thread with the password that the user has already entered; it never asks. It tries
 * again whenever new keys arrive.
 */
export function useOpenedContent(message: FullMessage): { content: string | null; hasFailed: boolean } {
  const dispatch = useAppDispatch();
  const password = useAppSelector(({ user }) => user.password);
  const phrases = useAppSelector(({ user }) => user.phrases);
  const aliases = useAppSelector(({ alias }) => alias.data);
  const [opening, setOpening] = useState<Opening | null>(null);
  const content = opening && 'content' in opening ? opening.content : null;
  const isSealed = message.encryptionType === 'v2v';
  const sealed = isSealed ? message.text || prepareMobileMessageHtml(message.html) : null;

  const open = useStableCallback(() => password && dispatch(openV2VMessage(message, password)));
  // biome-ignore lint/correctness/useExhaustiveDependencies: tries again with another text or key
  useEffect(() => {
    if (sealed === null || content !== null) return;
    let isAwaited = true;
    // Decrypting blocks the application, so the card is drawn first.
    const timer = setTimeout(async () => {
      const opened = await open();
      if (opened && isAwaited) setOpening(opened);
    }, 0);
    return () => {
      isAwaited = false;
      clearTimeout(timer);
    };
  }, [sealed, content, password, phrases, aliases, open]);

  const hasFailed = isSealed && content === null && (!password || opening !== null);
  return { content, hasFailed };
}
