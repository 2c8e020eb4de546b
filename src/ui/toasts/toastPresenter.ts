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
  /** Does nothing if the toast has been removed before. */
  dismiss: (id: ToastId) => void;
  dismissAll: () => void;
  swipeAway: (id: ToastId) => void;
}

const DEFAULT_DURATION_MS = 3000;

export function createToastPresenter(clock: Clock): ToastPresenter {
  const shown = createSignal<ShownToast | null>(null);
  let nextId: ToastId = 1;
  let options: ToastOptions = {};
  let stopTimer = () => {};

  function remove(id: ToastId, ending: 'onAutoClose' | 'onDismiss'): void {
    if (shown.get()?.id !== id) return;
    const report = options[ending];
    stopTimer();
    shown.set(null);
    // At the end, because the callback may show the next toast.
    report?.(id);
  }

  function dismissAll(): void {
    const toast = shown.get();
    if (toast) remove(toast.id, 'onAutoClose');
  }

  return {
    shown,
    show(content, newOptions = {}) {
      // Repeated, because the callback of a removed toast may show another one.
      while (shown.get()) dismissAll();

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
    dismiss: (id) => remove(id, 'onAutoClose'),
    dismissAll,
    swipeAway: (id) => remove(id, 'onDismiss'),
  };
}
