import type { ReactNode } from 'react';
import type { Clock } from '@/platform/clock';
import { createSignal, type Signal } from '@/platform/signal';
import type { ToastId, ToastPresenter } from './toastPresenter';

type Action = () => unknown;

export interface UndoToastOptions {
  title: string;
  onUndo?: Action;
  /** When given, the toast has a View button. */
  onView?: Action;
  /** The commit: the toast ended without Undo and without View. */
  onClose?: Action;
  /** From the start of the countdown to the commit. */
  autoCloseMs?: number;
  /** Whether the remaining seconds are shown. */
  showTimer?: boolean;
  /** The countdown waits for `startCountdown`. */
  deferCountdown?: boolean;
  /** The longest that a deferred countdown is waited for. */
  pendingTimeoutMs?: number;
}

export interface UndoHandle {
  startCountdown: () => void;
  /** There is nothing to take back any more: the toast goes, and none of its actions runs. */
  withdraw: () => void;
}

interface UndoOffers {
  offer: (options: UndoToastOptions) => UndoHandle;
  /** Commits what is still open, as if its time had run out. The action has begun when this returns; resolves at its end. */
  commitOpen: () => Promise<void>;
  /** Whether something can be taken back now: any other toast would end that. */
  isOpen: () => boolean;
}

/** What the toast's content needs. */
export interface UndoToastProps {
  title: string;
  initialSeconds: number;
  showTimer: boolean;
  isCounting: Pick<Signal<boolean>, 'get' | 'listen'>;
  onUndo: () => void;
  onView?: () => void;
  onDismiss: () => void;
}

/** Long enough for the handler that asked to finish its own work first. */
const SHOW_DELAY_MS = 50;
/** The presenter's own time-out is only the net under the undo's timer. */
const PRESENTER_MARGIN_MS = 1000;

async function run(action: Action | undefined): Promise<void> {
  try {
    await action?.();
  } catch (error) {
    console.warn('[Undo] The action of an undo toast failed:', error);
  }
}

/**
 * Offers to take something back for a while. Exactly one of `onUndo`, `onView` and `onClose` runs: whoever
 * finishes first. One undo is open at a time; a new one commits the one before.
 */
export function createUndo(
  toasts: ToastPresenter,
  clock: Clock,
  renderToast: (props: UndoToastProps) => ReactNode,
): UndoOffers {
  let commitActive: (() => Promise<void>) | undefined;

  async function commitOpen(): Promise<void> {
    if (!commitActive) return;
    const committing = commitActive();
    toasts.dismissAll();
    await committing;
  }

  function offer({
    title,
    onUndo,
    onView,
    onClose,
    autoCloseMs = 10_000,
    showTimer = true,
    deferCountdown = false,
    pendingTimeoutMs = 60_000,
  }: UndoToastOptions): UndoHandle {
    const isCounting = createSignal(!deferCountdown);
    let isFinished = false;
    let toastId: ToastId | undefined;
    let stopTimer = () => {};

    function schedule(milliseconds: number, action: () => void): void {
      stopTimer();
      stopTimer = clock.after(milliseconds, action);
    }

    /** True for the first ending only. */
    function finish(): boolean {
      if (isFinished) return false;
      isFinished = true;
      stopTimer();
      if (commitActive === commit) commitActive = undefined;
      return true;
    }

    function closeToast(): void {
      if (toastId !== undefined) toasts.dismiss(toastId);
    }

    /** The toast stays, inert, until the commit has gone through. */
    async function commit(): Promise<void> {
      if (!finish()) return;
      await run(onClose);
      closeToast();
    }

    function endWith(action: Action | undefined): void {
      if (!finish()) return;
      closeToast();
      void run(action);
    }

    function show(): void {
      const props: UndoToastProps = {
        title,
        initialSeconds: Math.round(autoCloseMs / 1000),
        showTimer,
        isCounting,
        onUndo: () => endWith(onUndo),
        onView: onView && (() => endWith(onView)),
        onDismiss: () => endWith(onClose),
      };
      toastId = toasts.show(() => renderToast(props), {
        position: 'bottom-center',
        duration: (deferCountdown ? pendingTimeoutMs : 0) + autoCloseMs + PRESENTER_MARGIN_MS,
        onAutoClose: commit,
        onDismiss: props.onDismiss,
      });
      // The toast that made way may have opened the next undo, and so committed this one.
      if (isFinished) closeToast();
      else schedule(isCounting.get() ? autoCloseMs : pendingTimeoutMs, commit);
    }

    void commitOpen();
    commitActive = commit;
    schedule(SHOW_DELAY_MS, show);

    return {
      startCountdown() {
        if (isFinished || isCounting.get()) return;
        isCounting.set(true);
        if (toastId !== undefined) schedule(autoCloseMs, commit);
      },
      withdraw() {
        if (finish()) closeToast();
      },
    };
  }

  return { offer, commitOpen, isOpen: () => commitActive !== undefined };
}
