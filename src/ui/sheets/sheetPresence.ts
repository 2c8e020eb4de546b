/** What the rules below ask the sheet to do. */
interface SheetStage {
  /** Draws the sheet and raises it to that detent. */
  open: (index: number) => void;
  moveTo: (index: number) => void;
  /** Closes the sheet with an animation. At its end `sheetHasGone` is called. */
  hide: () => void;
  /** Removes the sheet and reports that it was dismissed. */
  end: () => void;
}

interface SheetPresence {
  present: (index: number) => Promise<void>;
  dismiss: () => Promise<void>;
  isOpen: () => boolean;
  /** Call it when the sheet has reached a detent. Returns true if it has just been opened. */
  sheetStands: () => boolean;
  sheetHasGone: () => void;
  /**
   * Call it when the component with the sheet is unmounted. Reports nothing. Returns true if the sheet was on screen.
   */
  abandon: () => boolean;
}

/**
 * Keeps whether a sheet is closed, opening, open or closing. In any order of events each opening is reported as
 * dismissed exactly once, and each promise resolves.
 */
export function createSheetPresence(stage: SheetStage): SheetPresence {
  let step: 'closed' | 'opening' | 'open' | 'closing' = 'closed';
  let reopenAt: number | undefined;
  let waiting: { for: 'open' | 'closed'; answer: () => void }[] = [];

  const waitUntil = (wished: 'open' | 'closed') =>
    new Promise<void>((answer) => {
      waiting.push({ for: wished, answer });
    });

  function answer(wished?: 'open' | 'closed'): void {
    const answered = waiting.filter((request) => !wished || request.for === wished);
    waiting = waiting.filter((request) => !answered.includes(request));
    for (const request of answered) request.answer();
  }

  function open(index: number): Promise<void> {
    step = 'opening';
    reopenAt = undefined;
    stage.open(index);
    return waitUntil('open');
  }

  return {
    async present(index) {
      if (step === 'closed') return open(index);
      if (step === 'closing') {
        reopenAt = index;
        return waitUntil('open');
      }
      stage.moveTo(index);
    },

    async dismiss() {
      reopenAt = undefined;
      if (step === 'closed') return;
      const hasGone = waitUntil('closed');
      step = 'closing';
      // Repeated even while the sheet is closing: the user may have caught it with a finger.
      stage.hide();
      return hasGone;
    },

    isOpen: () => step === 'opening' || step === 'open',

    sheetStands() {
      // The user has caught the closing sheet with a finger.
      if (step === 'closing') stage.hide();
      if (step !== 'opening') return false;
      step = 'open';
      answer('open');
      return true;
    },

    sheetHasGone() {
      if (step === 'closed') return;
      step = 'closed';
      const next = reopenAt;
      stage.end();
      if (next === undefined) answer();
      else answer('closed');
      // The code that was told of the dismissal may have opened the sheet again.
      if (next !== undefined && step === 'closed') void open(next);
    },

    abandon() {
      const wasOnScreen = step !== 'closed';
      step = 'closed';
      reopenAt = undefined;
      answer();
      return wasOnScreen;
    },
  };
}
