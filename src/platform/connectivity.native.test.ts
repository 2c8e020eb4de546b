/*
 * Feeds network states to the listener that the module registers, then checks what `isOnline`
 * says, what listeners hear and when kept connections are closed.
 */
import { expect, test, vi } from 'vitest';

/**
 * The empty `report` is replaced as soon as the module is imported and registers its listener.
 */
const phone = vi.hoisted(() => ({ report: (_state: object) => {}, closeKeptConnections: vi.fn() }));
vi.mock('./phoneModule.native', () => ({ phoneModule: phone }));
vi.mock('expo-network', () => ({
  addNetworkStateListener: (listener: typeof phone.report) => {
    phone.report = listener;
  },
  getNetworkStateAsync: async () => ({ type: 'WIFI', isConnected: true, isInternetReachable: true }),
}));

import { isOnline, onConnectivityChange } from './connectivity.native';

const WIFI = { type: 'WIFI', isConnected: true, isInternetReachable: true };

// One of the two flags is enough to count as online; with both false the device is offline.
test.each([
  ['Wi-Fi', WIFI, true],
  ['Wi-Fi that is not checked yet', { ...WIFI, isInternetReachable: false }, true],
  ['a satellite', { type: 'UNKNOWN', isConnected: false, isInternetReachable: true }, true],
  ['nothing', { type: 'NONE', isConnected: false, isInternetReachable: false }, false],
])('with %s', (_network, state, expected) => {
  phone.report(state);
  expect(isOnline()).toBe(expected);
});

test('a change of network is told, but not the strength of its signal', () => {
  // The last case above left the module offline. This puts it on Wi-Fi before anyone listens.
  phone.report(WIFI);
  const heard: boolean[] = [];
  onConnectivityChange((online) => heard.push(online));
  // Empties the list and the mock's calls first, so that each expectation sees the latest report
  // only.
  const hear = (state: object) => {
    heard.length = 0;
    phone.closeKeptConnections.mockClear();
    phone.report(state);
    return heard;
  };
  expect(hear({ ...WIFI })).toEqual([]);
  expect(phone.closeKeptConnections).not.toHaveBeenCalled();
  // The device is online before and after, yet the new type alone makes it another network.
  expect(hear({ ...WIFI, type: 'CELLULAR' })).toEqual([true]);
  expect(phone.closeKeptConnections).toHaveBeenCalled();
  expect(hear({ type: 'NONE', isConnected: false, isInternetReachable: false })).toEqual([false]);
  expect(hear(WIFI)).toEqual([true]);
});
