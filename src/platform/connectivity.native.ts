import { addNetworkStateListener, getNetworkStateAsync, type NetworkState } from 'expo-network';
import { createNetwork } from './network';
import { phoneModule } from './phoneModule.native';

const network = createNetwork();

/** For networks whose kind it doesn't know, such as satellite, the library reports `isConnected: false`. */
const report = ({ type, isConnected, isInternetReachable }: NetworkState) =>
  network.report(
    isConnected !== false || isInternetReachable === true ? `${type} ${isInternetReachable}` : null,
  );

addNetworkStateListener(report);
getNetworkStateAsync().then(report, (error) => {
  console.warn('[Connectivity] The state of the network cannot be read', error);
});

// Those of the former network may be dead without a sign: a request would wait in vain for its whole time limit.
network.listen(() => void phoneModule.closeKeptConnections());

export const isOnline = network.isOnline;

export const onConnectivityChange = network.listen;
