import type { LetterSurroundings } from './surroundings';

/** From the end of the request to the commit. */
const UNDO_SEND_WINDOW_MS = 7000;

interface Endings {
  /** Nobody wants the letter back. */
  complete: () => Promise<void>;
  takeBack: () => Promise<void>;
}

/** The time in which a letter that was sent can be taken back. It ends once, in one of two ways. */
export function offerSecondThoughts(app: LetterSurroundings, { complete, takeBack }: Endings) {
  let isOpen = true;
  let follow = (_: Promise<void>) => {};
  const ending = new Promise<void>((resolve) => {
    follow = resolve;
  });
  const endWith = (end: () => Promise<void>) => () => {
    isOpen = false;
    stopListening();
    const work = end();
    follow(work);
    return work;
  };
  const commit = () => {
    if (isOpen) app.commitUndo();
  };
  // Timers stand still in the background: there the toast would outlive what it offers.
  const stopListening = app.appState.listen((state) => {
    if (state === 'background') commit();
  });
  const onUndo = endWith(takeBack);
  const undo = app.offerUndo({
    title: 'Sending message...',
    autoCloseMs: UNDO_SEND_WINDOW_MS,
    deferCountdown: true,
    onUndo,
    onClose: endWith(complete),
  });

  return {
    /** Resolves when the letter has arrived, is on screen again or lies in Drafts. */
    ending,
    startCountdown: undo.startCountdown,
    /** The time is over. */
    commit,
    /** As a press on "Undo" does, if it still can be pressed. */
    takeBack(): Promise<void> {
      if (isOpen) {
        undo.withdraw();
        void onUndo();
      }
      return ending;
    },
  };
}
