/** What a sheet does when it is told to. */
interface SheetStage {
  /** Draws the sheet and lets it rise to that detent. */
  open: (index: number) => void;
  moveTo: (index: number) => void;
  /** Lets the sheet sink; `sheetHasGone` follows. */
  hide: () => void;
  /** Takes the sheet off the screen and reports the dismissal. */
  end: () => void;
}

interface SheetPresence {
  present: (index: number) => Promise<void>;
  dismiss: () => Promise<void>;
  isOpen: () => boolean;
  /** The sheet stands at a detent. True when it has just been presented. */
  sheetStands: () => boolean;
  sheetHasGone: () => void;
  /** The owner was taken off the screen, and the sheet with it: nothing is reported. True if it was on screen. */
  abandon: () => boolean;
}

/**
 * Where a sheet is between closed and open. Whatever happens in whatever order, each presentation ends exactly
 * once, and whoever waits for the sheet gets an answer.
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
      // Also when it was told before: a finger may have caught it on its way.
      stage.hide();
      return hasGone;
    },

    isOpen: () => step === 'opening' || step === 'open',

    sheetStands() {
      // A finger held it while it was told to go.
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
      // The report may have opened it again.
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
