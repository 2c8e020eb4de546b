import type { UndoHandle } from '@/ui/toasts';
import { SENDING_MESSAGE } from '../messages';
import type { LetterAtWork } from './work';

/** The time for Undo, from the end of the request. */
const UNDO_SEND_WINDOW_MS = 7000;
/** The request may take minutes, and has a time limit of its own. */
const LONGEST_REQUEST_MS = 24 * 60 * 60_000;

export interface OfferedUndo extends UndoHandle {
  /** Whether the user has closed the offer. */
  isDismissed: () => boolean;
}

/** Offers to undo the sending of a letter. Ends in "undoPressed" or "undoOver". */
export function offerUndo({ app, hear }: LetterAtWork): OfferedUndo {
  // Timers stop in the background. The toast would still offer Undo when the service has delivered the letter.
  const stopListening = app.appState.listen((state) => {
    if (state === 'background') app.commitUndo();
  });
  let isDismissed = false;
  const undo = app.offerUndo({
    title: SENDING_MESSAGE,
    autoCloseMs: UNDO_SEND_WINDOW_MS,
    deferCountdown: true,
    pendingTimeoutMs: LONGEST_REQUEST_MS,
    onUndo() {
      stopListening();
      hear({ type: 'undoPressed' });
    },
    onClose(isByUser = false) {
      stopListening();
      isDismissed = isByUser;
      hear({ type: 'undoOver' });
    },
  });
  return {
    startCountdown: undo.startCountdown,
    withdraw() {
      stopListening();
      undo.withdraw();
    },
    isDismissed: () => isDismissed,
  };
}
