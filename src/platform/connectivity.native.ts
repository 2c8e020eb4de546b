import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';
import { createSignal } from './signal';

/** The device answers late. Until then the application assumes a network, so that no request waits for nothing. */
const online = createSignal(true);

/** For networks whose kind it doesn't know, such as satellite, the library reports `isConnected: false`. */
const report = ({ isConnected, isInternetReachable }: NetworkState) =>
  online.set(isConnected !== false || isInternetReachable === true);

addNetworkStateListener(report);
getNetworkStateAsync().then(report, (error) => {
  console.warn('[Connectivity] The state of the network cannot be read', error);
});

export const isOnline = (): boolean => online.get();

export const onConnectivityChange = (listener: (online: boolean) => void): (() => void) =>
  online.listen(listener);
