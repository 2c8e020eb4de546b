import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';
import { createSignal } from './signal';

/** The device answers late; until then a network is assumed, so that nothing waits for a false alarm. */
const online = createSignal(true);

const report = (state: NetworkState) => online.set(state.isConnected !== false);

addNetworkStateListener(report);
getNetworkStateAsync().then(report, (error) => {
  console.warn('[Connectivity] The state of the network cannot be read', error);
});

export const isOnline = (): boolean => online.get();

export const onConnectivityChange = (listener: (online: boolean) => void): (() => void) =>
  online.listen(listener);
