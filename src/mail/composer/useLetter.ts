import { useLayoutEffect, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { getOutbox } from '@/mail/outbox/getOutbox';
import type { ComposerForm } from '@/mail/outbox/types';
import type { LetterScreen } from '@/mail/outbox/writing/letterScreen';
import type { WrittenLetter } from '@/mail/outbox/writing/writeLetter';
import type { ComposerRouteParams } from '@/mail/routeParams';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';

interface UseLetterOptions extends Omit<LetterScreen, 'onSendingChange'> {
  params: ComposerRouteParams | undefined;
  /** All that is on screen now. */
  form: ComposerForm;
  /** The route's data has reached the form. Before that, nothing is saved over a stored draft. */
  isHydrated: boolean;
}

interface LetterOnScreen {
  /** The send button. */
  handleSend: () => Promise<void>;
  /** The writer was told what the letter gives away. */
  sendOpenly: () => Promise<void>;
  isSending: boolean;
  /** Before anything is waited for on the way out. */
  stopSending: () => void;
  /**
   * Whatever isn't stored yet is saved. For the close control, which calls it before it clears the form, with what the
   * editor holds and the form doesn't yet.
   */
  closeLetter: (typed?: Partial<ComposerForm>) => void;
}

/** The letter of a composer screen: kept as a draft while it is written, and followed until it has arrived. */
export function useLetter({ params = {}, form, isHydrated, ...screen }: UseLetterOptions): LetterOnScreen {
  const store = useStore<StoreState>();
  const letter = useRef<WrittenLetter>(undefined);
  const [isSending, setIsSending] = useState(false);
  const finishTyping = useStableCallback(screen.finishTyping);
  const markKeyless = useStableCallback(screen.markKeyless);
  const askAccountPassword = useStableCallback(screen.askAccountPassword);
  const leave = useStableCallback(screen.leave);
  const getReady = useStableCallback(screen.getReady);
  const askAboutSensitiveContent = useStableCallback(screen.askAboutSensitiveContent);

  // The screen's parameters are those that it was opened with.
  const openedWith = useRef(params);
  useLayoutEffect(() => {
    const written = getOutbox(store).write(openedWith.current, {
      ...{ finishTyping, markKeyless, askAccountPassword, askAboutSensitiveContent, leave, getReady },
      onSendingChange: setIsSending,
    });
    letter.current = written;
    return () => written.close();
  }, [store, finishTyping, markKeyless, askAccountPassword, askAboutSensitiveContent, leave, getReady]);

  useLayoutEffect(() => {
    if (isHydrated) letter.current?.update(form);
  }, [form, isHydrated]);

  const handleSend = useStableCallback(async () => letter.current?.handleSend());
  const sendOpenly = useStableCallback(async () => letter.current?.handleSend(true));
  const closeLetter = useStableCallback((typed?: Partial<ComposerForm>) => letter.current?.close(typed));
  const stopSending = useStableCallback(() => letter.current?.stopSending());
  return { handleSend, sendOpenly, isSending, stopSending, closeLetter };
}
