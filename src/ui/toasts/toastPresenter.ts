import type { ReactNode } from 'react';
import type { Clock } from '@/platform/clock';
import { createSignal, type Signal } from '@/platform/signal';

export type ToastId = number;
type ToastPosition = 'bottom-center' | 'top-center';

export interface ToastOptions {
  /** In milliseconds. With `Infinity` the toast stays. */
  duration?: number;
  position?: ToastPosition;
  /** Called when the time has run out, or the application has removed the toast. */
  onAutoClose?: (id: ToastId) => void;
  /** Called when the user has swiped the toast away. */
  onDismiss?: (id: ToastId) => void;
}

export interface ShownToast {
  id: ToastId;
  content: ReactNode;
  position: ToastPosition;
}

export interface ToastPresenter {
  /** The one toast on screen. */
  shown: Pick<Signal<ShownToast | null>, 'get' | 'listen'>;
  /** Shows a toast. An earlier one is removed. */
  show: (content: (id: ToastId) => ReactNode, options?: ToastOptions) => ToastId;
  /** Shows a toast whenever there is no other, until it is dismissed or swiped away. */
  keep: (content: (id: ToastId) => ReactNode) => ToastId;
  /** Does nothing if the toast has been removed before. */
  dismiss: (id: ToastId) => void;
  /** Removes all toasts but those that are kept. */
  dismissAll: () => void;
  swipeAway: (id: ToastId) => void;
}

const DEFAULT_DURATION_MS = 3000;

export function createToastPresenter(clock: Clock): ToastPresenter {
  const shown = createSignal<ShownToast | null>(null);
  let nextId: ToastId = 1;
  let options: ToastOptions = {};
  let stopTimer = () => {};
  let kept: readonly ShownToast[] = [];

  /** The toast on screen, unless it is a kept one. */
  function getPassing(): ShownToast | null {
    const toast = shown.get();
    return toast && !kept.includes(toast) ? toast : null;
  }

  function changeKept(toasts: readonly ShownToast[]): void {
    const passing = getPassing();
    kept = toasts;
    if (!passing) shown.set(kept.at(-1) ?? null);
  }

  function remove(id: ToastId, ending: 'onAutoClose' | 'onDismiss'): void {
    if (kept.some((toast) => toast.id === id)) changeKept(kept.filter((toast) => toast.id !== id));
    if (shown.get()?.id !== id) return;
    const report = options[ending];
    stopTimer();
    shown.set(kept.at(-1) ?? null);
    // At the end, because the callback may show the next toast.
    report?.(id);
  }

  function dismissAll(): void {
    const toast = getPassing();
    if (toast) remove(toast.id, 'onAutoClose');
  }

  return {
    shown,
    show(content, newOptions = {}) {
      // Repeated, because the callback of a removed toast may show another one.
      while (getPassing()) dismissAll();

      const id = nextId++;
      const { duration = DEFAULT_DURATION_MS, position = 'bottom-center' } = newOptions;
      options = newOptions;
      stopTimer =
        duration === Number.POSITIVE_INFINITY
          ? () => {}
          : clock.after(duration, () => remove(id, 'onAutoClose'));
      shown.set({ id, content: content(id), position });
      return id;
    },
    keep(content) {
      const id = nextId++;
      changeKept([...kept, { id, content: content(id), position: 'bottom-center' }]);
      return id;
    },
    dismiss: (id) => remove(id, 'onAutoClose'),
    dismissAll,
    swipeAway: (id) => remove(id, 'onDismiss'),
  };
}
