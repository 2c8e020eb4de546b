import type { ReactNode } from 'react';
import type { Clock } from '@/platform/clock';
import { createSignal, type Signal } from '@/platform/signal';
import type { ToastId, ToastPresenter } from './toastPresenter';

type Action = () => unknown;

export interface UndoToastOptions {
  title: string;
  onUndo?: Action;
  /** If given, the toast has a "View" button. */
  onView?: Action;
  /**
   * Carries the change out for good, after the toast has ended without Undo or View. `isDismissed`: the user has closed
   * it.
   */
  onClose?: (isDismissed?: boolean) => unknown;
  /** The time from the start of the countdown until `onClose`. */
  autoCloseMs?: number;
  /** Whether the remaining seconds are shown. */
  showTimer?: boolean;
  /** The countdown begins only with `startCountdown`. */
  deferCountdown?: boolean;
  /** The longest time that a deferred countdown waits. */
  pendingTimeoutMs?: number;
}

export interface UndoHandle {
  startCountdown: () => void;
  /** Removes the toast without calling any of its actions, for when there is nothing left to undo. */
  withdraw: () => void;
}

interface UndoOffers {
  offer: (options: UndoToastOptions) => UndoHandle;
  /**
   * Ends the open undo as if its time had run out. `onClose` has been called when this returns. Resolves when it has
   * ended.
   */
  commitOpen: () => Promise<void>;
  /** Whether an undo is open. Any other toast would end it. */
  isOpen: () => boolean;
  /** Resolves when no undo is open. News about something earlier waits for that. */
  whenEnded: () => Promise<void>;
}

/** The properties of the toast's content. */
export interface UndoToastProps {
  title: string;
  initialSeconds: number;
  showTimer: boolean;
  isCounting: Pick<Signal<boolean>, 'get' | 'listen'>;
  onUndo: () => void;
  onView?: () => void;
  onDismiss: () => void;
}

/** Lets the calling code finish its own work first. */
const SHOW_DELAY_MS = 50;
/** The toast's own timer runs a little longer, and only in case the undo's timer fails. */
const PRESENTER_MARGIN_MS = 1000;

async function run(action: Action | undefined): Promise<void> {
  try {
    await action?.();
  } catch (error) {
    console.warn('[Undo] The action of an undo toast failed:', error);
  }
}

/**
 * Offers to undo something for a while. Exactly one of `onUndo`, `onView` and `onClose` is called, for the event that
 * comes first. Only one undo is open at a time: a new one ends the one before as if its time had run out.
 */
export function createUndo(
  toasts: ToastPresenter,
  clock: Clock,
  renderToast: (props: UndoToastProps) => ReactNode,
): UndoOffers {
  /** Ends the open undo as if its time had run out. */
  const active = createSignal<(() => Promise<void>) | undefined>(undefined);

  async function commitOpen(): Promise<void> {
    const committing = active.get()?.();
    if (!committing) return;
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

    /** Returns true only the first time. */
    function finish(): boolean {
      if (isFinished) return false;
      isFinished = true;
      stopTimer();
      if (active.get() === commit) active.set(undefined);
      return true;
    }

    function closeToast(): void {
      if (toastId !== undefined) toasts.dismiss(toastId);
    }

    /** The toast stays without working buttons until `onClose` has ended. */
    async function commit(): Promise<void> {
      if (!finish()) return;
      await run(() => onClose?.(false));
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
        onDismiss: () => endWith(() => onClose?.(true)),
      };
      toastId = toasts.show(() => renderToast(props), {
        position: 'bottom-center',
        duration: (deferCountdown ? pendingTimeoutMs : 0) + autoCloseMs + PRESENTER_MARGIN_MS,
        onAutoClose: commit,
        onDismiss: props.onDismiss,
      });
      // Showing this toast has removed another one, whose callback may have offered a new undo and so ended this one.
      if (isFinished) closeToast();
      else schedule(isCounting.get() ? autoCloseMs : pendingTimeoutMs, commit);
    }

    void commitOpen();
    active.set(commit);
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

  const isOpen = () => active.get() !== undefined;
  const awaitChange = () =>
    new Promise<void>((resolve) => {
      const stop = active.listen(() => {
        stop();
        resolve();
      });
    });
  const whenEnded = async () => {
    while (isOpen()) await awaitChange();
  };

  return { offer, commitOpen, isOpen, whenEnded };
}
