import type { UndoHandle } from '@/ui/toasts';
import type { LetterAtWork } from './work';

/** The time for Undo, from the end of the request. */
const UNDO_SEND_WINDOW_MS = 7000;

export type OfferedUndo = UndoHandle;

/** Offers to undo the sending of a letter. Ends in "undoPressed" or "undoOver". */
export function offerUndo({ app, hear }: LetterAtWork): OfferedUndo {
  // Timers stop in the background. The toast would still offer Undo when the service has delivered the letter.
  const stopListening = app.appState.listen((state) => {
    if (state === 'background') app.commitUndo();
  });
  const endWith = (type: 'undoPressed' | 'undoOver') => () => {
    stopListening();
    hear({ type });
  };
  const undo = app.offerUndo({
    title: 'Sending message...',
    autoCloseMs: UNDO_SEND_WINDOW_MS,
    deferCountdown: true,
    onUndo: endWith('undoPressed'),
    onClose: endWith('undoOver'),
  });
  return {
    startCountdown: undo.startCountdown,
    withdraw() {
      stopListening();
      undo.withdraw();
    },
  };
}
