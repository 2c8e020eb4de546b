import { expect, test, vi } from 'vitest';

const phone = vi.hoisted(() => ({ report: (_state: object) => {} }));
vi.mock('expo-network', () => ({
  addNetworkStateListener: (listener: typeof phone.report) => {
    phone.report = listener;
  },
  getNetworkStateAsync: async () => ({ isConnected: true }),
}));

import { isOnline } from './connectivity.native';

test.each([
  ['Wi-Fi', { type: 'WIFI', isConnected: true, isInternetReachable: true }, true],
  ['Wi-Fi that is not checked yet', { type: 'WIFI', isConnected: true, isInternetReachable: false }, true],
  ['a satellite', { type: 'UNKNOWN', isConnected: false, isInternetReachable: true }, true],
  ['nothing', { type: 'NONE', isConnected: false, isInternetReachable: false }, false],
])('with %s', (_network, state, expected) => {
  phone.report(state);
  expect(isOnline()).toBe(expected);
});
