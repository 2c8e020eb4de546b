import { createSignal } from '@/platform/signal';

type AlertButtonStyle = 'default' | 'cancel' | 'destructive';

export interface AlertButton {
  text?: string;
  style?: AlertButtonStyle;
  /** Called when the dialog has disappeared, so that it can open something else. */
  onPress?: () => void;
}

export interface AlertOptions {
  /** With false only a button closes the alert. */
  cancelable?: boolean;
  /** Called when the dialog has disappeared, with or without an answer. */
  onDismiss?: () => void;
  /** For the lock page's own alerts, which appear above it. */
  isAboveLock?: boolean;
}

export interface AlertRequest {
  id: number;
  title: string;
  message?: string;
  buttons: readonly AlertButton[];
  cancelable: boolean;
  onDismiss?: () => void;
  isAboveLock: boolean;
}

const queue = createSignal<readonly AlertRequest[]>([]);
let lastId = 0;

export function enqueueAlert(alert: Omit<AlertRequest, 'id'>): number {
  const id = ++lastId;
  queue.set([...queue.get(), { ...alert, id }]);
  return id;
}

/**
 * The alert to show now. The lock page's alerts have a queue of their own, because the lock page covers all others.
 */
export function getCurrentAlert(isAboveLock = false): AlertRequest | undefined {
  return queue.get().find((alert) => alert.isAboveLock === isAboveLock);
}

/** Removes an alert. Returns false if it has been removed before. */
export function resolveAlert(id: number): boolean {
  const left = queue.get().filter((alert) => alert.id !== id);
  if (left.length === queue.get().length) return false;
  queue.set(left);
  return true;
}

/** Closes all alerts without an answer. */
export function dismissAlerts(): void {
  const dismissed = queue.get();
  queue.set([]);
  for (const { onDismiss } of dismissed) onDismiss?.();
}

export const subscribeToAlerts = queue.listen;

const OK_BUTTON: AlertButton = { text: 'OK' };

export const VorlixAlert = {
  /** Queues an alert. Alerts are shown one at a time, in the order of these calls. */
  alert(title: string, message?: string, buttons?: readonly AlertButton[], options: AlertOptions = {}): void {
    const { cancelable, onDismiss, isAboveLock = false } = options;
    enqueueAlert({
      title,
      message,
      buttons: buttons?.length ? buttons : [OK_BUTTON],
      cancelable: cancelable !== false,
      onDismiss,
      isAboveLock,
    });
  },
};
