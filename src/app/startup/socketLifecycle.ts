import type { AppState } from '@/platform/appState';

/** Long enough for a glance at another application, short enough to spare the battery. */
export const SOCKET_CLOSE_DELAY_MS = 15_000;

interface SocketLifecycle {
  /** Takes every change of the application's state. */
  handleAppState: (state: AppState) => void;
  end: () => void;
}

/**
 * One account's socket while the application comes and goes: closed some time after it went to the
 * background, opened anew when it is back.
 */
export function startSocketLifecycle(openSocket: () => () => void): SocketLifecycle {
  let closeSocket: (() => void) | null = openSocket();
  let closeTimer: ReturnType<typeof setTimeout> | null = null;

  const cancelTimer = () => {
    if (closeTimer !== null) clearTimeout(closeTimer);
    closeTimer = null;
  };
  const close = () => {
    cancelTimer();
    closeSocket?.();
    closeSocket = null;
  };

  return {
    handleAppState(state) {
      if (state === 'background' && closeTimer === null && closeSocket) {
        closeTimer = setTimeout(close, SOCKET_CLOSE_DELAY_MS);
      }
      if (state === 'active') {
        cancelTimer();
        closeSocket ??= openSocket();
      }
    },
    end: close,
  };
}
