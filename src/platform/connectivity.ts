import { createSignal } from './signal';
import { addToDevice } from './vorlixDevice';

const online = createSignal(typeof navigator === 'undefined' || navigator.onLine !== false);

if (typeof window !== 'undefined') {
  window.addEventListener('online', () => online.set(true));
  window.addEventListener('offline', () => online.set(false));
}
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') addToDevice({ setOnline: online.set });

/** Whether the device has a network. The service may still be unreachable. */
export const isOnline = (): boolean => online.get();

/** Returns the removal of the listener. */
export const onConnectivityChange = (listener: (online: boolean) => void): (() => void) =>
  online.listen(listener);
