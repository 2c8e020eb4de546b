import { useLayoutEffect, useRef, useState } from 'react';
import { useStore } from 'react-redux';
import { getOutbox } from '@/mail/outbox/getOutbox';
import type { LetterScreen } from '@/mail/outbox/letterScreen';
import type { ComposerAttachment, ComposerForm } from '@/mail/outbox/types';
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
  /**
   * Saves what isn't stored yet, or goes on sending. The close button calls it before it clears the form. `typed` is what
   * the editor has reported last and the form doesn't have yet.
   */
  closeLetter: (typed?: Partial<ComposerForm>) => void;
  /** Returns a file of the letter in base64, or null if it is lost. Rejects if it may be found later. */
  readFile: (file: ComposerAttachment) => Promise<string | null>;
}

/** Connects the composer's screen with the outbox, which saves the letter as a draft and sends it. */
export function useLetter({ params = {}, form, isHydrated, ...screen }: UseLetterOptions): LetterOnScreen {
  const store = useStore<StoreState>();
  const letter = useRef<WrittenLetter>(undefined);
  const [isSending, onSendingChange] = useState(false);
  const getScreen = useStableCallback(() => ({ ...screen, onSendingChange }));

  // The screen keeps the parameters that it was opened with.
  const openedWith = useRef(params);
  useLayoutEffect(() => {
    const written = getOutbox(store).write(openedWith.current, getScreen);
    letter.current = written;
    return () => written.close();
  }, [store, getScreen]);

  useLayoutEffect(() => {
    if (isHydrated) letter.current?.update(form);
  }, [form, isHydrated]);

  const handleSend = useStableCallback(async () => letter.current?.handleSend());
  const sendOpenly = useStableCallback(async () => letter.current?.handleSend(true));
  const closeLetter = useStableCallback((typed?: Partial<ComposerForm>) => letter.current?.close(typed));
  const readFile = useStableCallback(async (file: ComposerAttachment) => letter.current!.readFile(file));
  return { handleSend, sendOpenly, isSending, closeLetter, readFile };
}
