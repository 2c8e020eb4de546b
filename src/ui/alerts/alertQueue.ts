import { createSignal } from '@/platform/signal';

type AlertButtonStyle = 'default' | 'cancel' | 'destructive';

export interface AlertButton {
  text?: string;
  style?: AlertButtonStyle;
  /** Runs when the dialog has gone, so that what it opens never meets it. */
  onPress?: () => void;
}

export interface AlertOptions {
  /** False: only a button closes it. */
  cancelable?: boolean;
  /** Runs when the dialog has gone, whichever way. */
  onDismiss?: () => void;
  /** For alerts of the lock page itself, which covers all others. */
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

/** The lock page's alerts have a row of their own: they can't wait behind one that the lock covers. */
export function getCurrentAlert(isAboveLock = false): AlertRequest | undefined {
  return queue.get().find((alert) => alert.isAboveLock === isAboveLock);
}

/** False when that alert has left the queue before. */
export function resolveAlert(id: number): boolean {
  const left = queue.get().filter((alert) => alert.id !== id);
  if (left.length === queue.get().length) return false;
  queue.set(left);
  return true;
}

/** Every alert goes without an answer. */
export function dismissAlerts(): void {
  const dismissed = queue.get();
  queue.set([]);
  for (const { onDismiss } of dismissed) onDismiss?.();
}

export const subscribeToAlerts = queue.listen;

const OK_BUTTON: AlertButton = { text: 'OK' };

export const VorlixAlert = {
  /** Alerts are shown one at a time, in the order in which they were asked for. */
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
