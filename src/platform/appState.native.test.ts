/*
 * Checks that times follow the phone's zone, both on return to the application and while it stays
 * open. A mocked device collects the listeners, and a mocked `getTimezoneOffset` keeps old offsets
 * until they are pushed out.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { onAppStateChange } from './appState.native';

const device = vi.hoisted(() => ({ listeners: [] as ((state: string) => void)[] }));
vi.mock('react-native', () => ({
  AppState: {
    currentState: 'active',
    addEventListener: (_: string, listener: (state: string) => void) => {
      device.listeners.push(listener);
      return { remove: () => {} };
    },
  },
}));

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/** As the phone's engine: of the offsets that it has read, it remembers the 32 that were asked for last. */
function rememberOffsets(readOffset: () => number): void {
  const remembered = new Map<number, number>();
  vi.spyOn(Date.prototype, 'getTimezoneOffset').mockImplementation(function (this: Date) {
    const moment = this.getTime();
    const offset = remembered.get(moment) ?? readOffset();
    // Deleting and setting again moves the moment to the end of the map, so the first key is the
    // one not asked for the longest.
    remembered.delete(moment);
    remembered.set(moment, offset);
    if (remembered.size > 32) remembered.delete(remembered.keys().next().value!);
    return offset;
  });
}

test('the application reads the times of the zone to which the phone has travelled, as soon as it is back', () => {
  // Has to come before the first subscription, which starts the interval that the end of this test
  // advances.
  vi.useFakeTimers();
  let offset = -60;
  rememberOffsets(() => offset);
  const read = () => new Date('2026-07-01T12:00Z').getTimezoneOffset();
  expect(read()).toBe(-60);
  const heard: [string, number][] = [];
  // Reads the offset inside the listener, so it fails if the offsets are replaced only after the
  // listeners have run.
  onAppStateChange((state) => heard.push([state, read()]));
  for (const next of [300, -540, -60]) {
    for (const listener of device.listeners) listener('background');
    offset = next;
    for (const listener of device.listeners) listener('active');
  }
  expect(heard.filter(([state]) => state === 'active')).toEqual([
    ['active', 300],
    ['active', -540],
    ['active', -60],
  ]);

  // No change of state is reported this time, so only the check that runs each minute can notice
  // the new zone.
  offset = 300;
  vi.advanceTimersByTime(60_000);
  expect(read()).toBe(300);
});
