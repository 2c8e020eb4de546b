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
  /** The form as the screen shows it. */
  form: ComposerForm;
  /**
   * The form has all of the route's data. Before that, saving would overwrite the stored draft with an incomplete one.
   */
  isHydrated: boolean;
}

interface LetterOnScreen {
  /** Called when the user presses Send. */
  handleSend: () => Promise<void>;
  /** Called when the user sends the letter in spite of the warning about sensitive content. */
  sendOpenly: () => Promise<void>;
  isSending: boolean;
  /** Called first when the user closes the letter, before waiting for the editor. */
  stopSending: () => void;
  /**
   * Saves what isn't stored yet. The close button calls it before it clears the form. `typed` is what the editor has
   * reported last and the form doesn't have yet.
   */
  closeLetter: (typed?: Partial<ComposerForm>) => void;
}

/** Connects the composer's screen with the outbox, which saves the letter as a draft and sends it. */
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

  // The screen keeps the parameters that it was opened with.
  const openedWith = useRef(params);
  useLayoutEffect(() => {
    const written = getOutbox(store).write(openedWith.current, {
      finishTyping,
      markKeyless,
      askAccountPassword,
      askAboutSensitiveContent,
      leave,
      getReady,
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
