/*
 * Drives the app state and a fake clock by hand and checks whether lockAfterAbsence takes back
 * isPinChecked. Each test starts unlocked, with a PIN set and a fresh subscription, which is ended
 * afterwards along with the fake clock.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createTestStore } from '@/api/testing/createTestStore';
import { duringSystemPrompt } from '@/platform/systemPrompt';
import { setAppState } from '@/testing/appState';
import type { LockTime } from '../types';
import { lockAfterAbsence } from './absence';
import { securityActions } from './securitySlice';

vi.mock('@/platform/appState', () => import('@/testing/appState'));

let store: ReturnType<typeof createTestStore>;
let stop: () => void;

beforeEach(() => {
  // The fake clock also replaces Date, so advancing the timers moves the time by which an absence
  // is measured.
  vi.useFakeTimers();
  store = createTestStore();
  store.dispatch(securityActions.clean());
  store.dispatch(securityActions.setPinCode('1234'));
  store.dispatch(securityActions.setPinChecked(true));
  stop = lockAfterAbsence(store);
});
afterEach(() => {
  stop();
  vi.useRealTimers();
});

/**
 * Spends one second in inactive and the rest in background: 300 means 1 + 299.
 */
function goAway(seconds: number): void {
  setAppState('inactive');
  vi.advanceTimersByTime(1000);
  setAppState('background');
  vi.advanceTimersByTime((seconds - 1) * 1000);
  setAppState('active');
}

const isLocked = () => !store.getState().security.isPinChecked;

// The limit itself locks: 299 s is short of five minutes, 300 s is not. As goAway spends its first
// second inactive, the absence has to count from there; from background it would be 299 s.
test.each<[LockTime, number, boolean]>([
  ['never', 100_000, false],
  ['immediate', 1, true],
  ['5min', 299, false],
  ['5min', 300, true],
  ['1hour', 3599, false],
])('"%s" after %i s away: locked %s', (lockTime, seconds, expected) => {
  store.dispatch(securityActions.setLockTime(lockTime));
  goAway(seconds);
  expect(isLocked()).toBe(expected);
});

test('the PIN is also asked for when the phone opens a new window', () => {
  store.dispatch(securityActions.setLockTime('5min'));
  setAppState('background');
  // With the subscription gone nobody sees the return, so the new one has to find the start of the
  // absence already noted and lock at once.
  stop();
  vi.advanceTimersByTime(300_000);
  setAppState('active');
  stop = lockAfterAbsence(store);
  expect(isLocked()).toBe(true);
});

test('several short absences are not added up', () => {
  store.dispatch(securityActions.setLockTime('5min'));
  goAway(200);
  goAway(200);
  expect(isLocked()).toBe(false);
});

test.each<[LockTime, boolean]>([
  ['never', false],
  ['immediate', true],
  ['1hour', true],
])('"%s" after the clock was set back meanwhile: locked %s', (lockTime, expected) => {
  store.dispatch(securityActions.setLockTime(lockTime));
  setAppState('background');
  // The absence now seems to have lasted minus 60 s. It can't be compared with a limit, so even
  // 1hour locks.
  vi.setSystemTime(Date.now() - 60_000);
  setAppState('active');
  expect(isLocked()).toBe(expected);
});

test('a fingerprint prompt or a file picker locks the application only after five minutes', async () => {
  store.dispatch(securityActions.setLockTime('immediate'));
  await duringSystemPrompt(async () => goAway(60));
  expect(isLocked()).toBe(false);
  await duringSystemPrompt(async () => goAway(300));
  expect(isLocked()).toBe(true);
});

test('a fingerprint prompt that unlocks the application does not lock it again', () => {
  store.dispatch(securityActions.setLockTime('immediate'));
  store.dispatch(securityActions.setPinChecked(false));
  setAppState('inactive');
  // The unlocking falls between inactive and background, so the return must not be judged by an
  // absence that began while the application was locked.
  store.dispatch(securityActions.setPinChecked(true));
  setAppState('background');
  setAppState('active');
  expect(isLocked()).toBe(false);
});

test('nothing locks without a PIN or while one is being set up', () => {
  store.dispatch(securityActions.setLockTime('immediate'));
  store.dispatch(securityActions.setInSetupProcess(true));
  goAway(10);
  expect(isLocked()).toBe(false);
  store.dispatch(securityActions.setInSetupProcess(false));
  setAppState('background');
  // The PIN goes during the absence, so what counts is the state on return, not on leaving.
  store.dispatch(securityActions.clearPinCode());
  setAppState('active');
  expect(isLocked()).toBe(false);
});

test('after a prompt that never ends, the next absence locks the application', () => {
  store.dispatch(securityActions.setLockTime('immediate'));
  void duringSystemPrompt(() => new Promise(() => {}));
  goAway(60);
  expect(isLocked()).toBe(false);
  // The prompt is still open, but its longer limit applied to the first absence alone, so one
  // second is enough under immediate.
  goAway(1);
  expect(isLocked()).toBe(true);
});
