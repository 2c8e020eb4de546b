import type { AppState } from '@/platform/appState';
import { getElapsed } from '@/platform/clock';

/** Long enough for a glance at another application, short enough to spare the battery. */
export const SOCKET_CLOSE_DELAY_MS = 15_000;

interface SocketLifecycle {
  /** Takes every change of the application's state. */
  handleAppState: (state: AppState) => void;
  /** Takes every sign of life of the service. */
  handlePing: () => void;
  end: () => void;
}

/**
 * One account's socket while the application comes and goes: closed some time after it went to the
 * background, opened anew when it is back.
 */
export function startSocketLifecycle(openSocket: () => () => void): SocketLifecycle {
  let closeSocket: (() => void) | null = openSocket();
  let closeTimer: ReturnType<typeof setTimeout> | undefined;
  let leftAt: number | null = null;

  const close = () => {
    clearTimeout(closeTimer);
    closeSocket?.();
    closeSocket = null;
  };
  /** A phone stops the timers of an application in the background; what comes over the network still wakes it. */
  const closeWhenDue = () => {
    if (leftAt !== null && getElapsed(leftAt, Date.now()) >= SOCKET_CLOSE_DELAY_MS) close();
  };

  return {
    handleAppState(state) {
      if (state === 'background' && leftAt === null) {
        leftAt = Date.now();
        closeTimer = setTimeout(close, SOCKET_CLOSE_DELAY_MS);
      }
      if (state === 'active') {
        closeWhenDue();
        clearTimeout(closeTimer);
        leftAt = null;
        closeSocket ??= openSocket();
      }
    },
    handlePing: closeWhenDue,
    end: close,
  };
}
