import { createNetwork } from './network';
import { addToDevice } from './vorlixDevice';

/** Not every browser tells the kind of the network. */
interface Connection extends EventTarget {
  type?: string;
  effectiveType?: string;
}

const network = createNetwork();

const setOnline = (online: boolean) => {
  const { type, effectiveType } = getConnection() ?? {};
  network.report(online ? `${type} ${effectiveType}` : null);
};

const getConnection = (): Connection | undefined =>
  (globalThis.navigator as { connection?: Connection } | undefined)?.connection;

if (typeof window !== 'undefined') {
  setOnline(navigator.onLine !== false);
  window.addEventListener('online', () => setOnline(true));
  window.addEventListener('offline', () => setOnline(false));
  getConnection()?.addEventListener('change', () => network.isOnline() && setOnline(true));
}
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') addToDevice({ setOnline });

/** Whether the device has a network. The service may still be unreachable. */
export const isOnline = network.isOnline;

/**
 * The listener is called when the network is gone, when it is back, and when another one has replaced it, such as mobile
 * data after Wi-Fi. Returns the removal of the listener.
 */
export const onConnectivityChange = network.listen;
