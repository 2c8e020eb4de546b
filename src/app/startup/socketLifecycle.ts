import type { AppState } from '@/platform/appState';
import { getElapsed } from '@/platform/clock';

/**
 * The socket stays open while the user looks at another application for a moment, but not longer, to save the battery.
 */
export const SOCKET_CLOSE_DELAY_MS = 15_000;

interface SocketLifecycle {
  /** Call it for each change between foreground and background. */
  handleAppState: (state: AppState) => void;
  /** Call it for each ping of the service. */
  handlePing: () => void;
  end: () => void;
}

/**
 * Closes an account's socket some time after the application goes to the background, and opens a new one when the user
 * returns.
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
  /**
   * In the background a phone may stop all timers, but pings from the network still arrive. The time is therefore
   * checked at each ping, too.
   */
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
