import type { UndoHandle } from '@/ui/toasts';
import type { LetterAtWork } from './work';

/** From the end of the request to the commit. */
const UNDO_SEND_WINDOW_MS = 7000;

export type OfferedUndo = UndoHandle;

/** The time in which a letter that was sent can be taken back. It ends in "undoPressed" or "undoOver". */
export function offerUndo({ app, hear }: LetterAtWork): OfferedUndo {
  // Timers stand still in the background: there the toast would outlive what it offers.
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
