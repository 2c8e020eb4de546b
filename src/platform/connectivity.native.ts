import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';
import { createSignal } from './signal';

/** The device answers late; until then a network is assumed, so that nothing waits for a false alarm. */
const online = createSignal(true);

/** Of a network whose kind the library doesn't know, by satellite or cable, it says that there is none. */
const report = ({ isConnected, isInternetReachable }: NetworkState) =>
  online.set(isConnected !== false || isInternetReachable === true);

addNetworkStateListener(report);
getNetworkStateAsync().then(report, (error) => {
  console.warn('[Connectivity] The state of the network cannot be read', error);
});

export const isOnline = (): boolean => online.get();

export const onConnectivityChange = (listener: (online: boolean) => void): (() => void) =>
  online.listen(listener);
