import { getAppState, onAppStateChange } from './appState';
import { onConnectivityChange } from './connectivity';

/** Runs the action now, or as soon as the application has left the background. Returns the cancellation. */
export function whenInUse(action: () => void): () => void {
  if (getAppState() !== 'background') {
    action();
    return () => {};
  }
  const stop = onAppStateChange((state) => {
    if (state === 'background') return;
    stop();
    action();
  });
  return stop;
}

/**
 * The listener is called when the network is back or another one has replaced it, but not in the background: on a
 * journey the network changes all the time. Returns the removal of the listener.
 */
export function onNetworkReturn(listener: () => void): () => void {
  let cancel = () => {};
  const stopListening = onConnectivityChange((isOnline) => {
    cancel();
    if (isOnline) cancel = whenInUse(listener);
  });
  return () => {
    stopListening();
    cancel();
  };
}
