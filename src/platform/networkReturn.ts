import { getAppState, onAppStateChange } from './appState';
import { onConnectivityChange } from './connectivity';

/**
 * The listener is called when the network is back or another one has replaced it. What happens in the background is told
 * when the application is used again: on a journey the network changes all the time. Returns the removal of the listener.
 */
export function onNetworkReturn(listener: () => void): () => void {
  let isUntold = false;
  const tell = () => {
    if (!isUntold || getAppState() === 'background') return;
    isUntold = false;
    listener();
  };
  const stopNetwork = onConnectivityChange((isOnline) => {
    isUntold = isOnline;
    tell();
  });
  const stopAppState = onAppStateChange(tell);
  return () => {
    stopNetwork();
    stopAppState();
  };
}
