/*
 * Tests the lock through real stores on a shared storage, so that a second `start()` acts as a
 * restart or as another tab. Actions write their changes to storage, and the next store loads
 * them; `stored()` shows what lies between. The faked clock drives the end of a block. Storage is
 * emptied before each test, because counts and blocks would otherwise carry over.
 */
import { configureStore } from '@reduxjs/toolkit';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { storage } from '@/platform/storage';
import { getLockTimeLabel, shouldLockAfterBackground } from './lockTimes';
import { createPinVerifier, formatPinBlockRemaining, matchesPinVerifier } from './pin';
import { securitySelectors } from './securitySelectors';
import { securityActions, securityReducer } from './securitySlice';

/** Each call starts the application anew on the same device. */
const start = () => configureStore({ reducer: { security: securityReducer } });
/**
 * Reads the record past any store. A missing record gives null, which the check after `clean`
 * relies on.
 */
const stored = () => JSON.parse(storage.getString('security_data') ?? 'null');

beforeEach(() => {
  storage.clearAll();
  // Fakes `Date.now` as well, so advancing the timers also moves the time with which the end of a
  // block is compared.
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
});

test('the PIN itself is in no action and no record, yet it opens the next start', () => {
  const store = start();
  const action = securityActions.setPinCode('4071');
  store.dispatch(action);
  expect(JSON.stringify(action) + storage.getString('security_data')).not.toContain('4071');
  // Setting a PIN leaves `isPinChecked` true, so the user who has just chosen it isn't locked out.
  // Only the next start asks for it.
  expect(securitySelectors.isSecurityRequired(store.getState())).toBe(false);

  const next = start();
  expect(securitySelectors.isSecurityRequired(next.getState())).toBe(true);
  expect(matchesPinVerifier('4071', securitySelectors.getPinCode(next.getState()))).toBe(true);
  expect(matchesPinVerifier('4072', securitySelectors.getPinCode(next.getState()))).toBe(false);
  next.dispatch(securityActions.setPinChecked(true));
  expect(securitySelectors.isSecurityRequired(next.getState())).toBe(false);
});

// The second case is the bare PIN, which doesn't match even itself; the third has a salt but no
// hash. The format test turns both away before a key is derived.
test.each(['', '4071', `${'0'.repeat(32)}:`, null])(
  'the malformed verifier "%s" matches no PIN',
  (verifier) => {
    expect(matchesPinVerifier('4071', verifier)).toBe(false);
  },
);

test('the same PIN never gives the same verifier', () => {
  // Each call draws a new random salt, so equal PINs can't be recognised by comparing records.
  expect(createPinVerifier('4071')).not.toBe(createPinVerifier('4071'));
});

describe('wrong PINs', () => {
  const fail = (store: ReturnType<typeof start>, times: number) => {
    // Creates a new action each time, because its prepare step reads the clock and the stored
    // count.
    for (let time = 0; time < times; time++) store.dispatch(securityActions.incrementFailedAttempts());
  };

  test('are counted across a restart; the fifth blocks for 15 minutes, also over a restart', () => {
    const first = start();
    first.dispatch(securityActions.setPinCode('4071'));
    fail(first, 4);
    expect(securitySelectors.isBlocked(first.getState())).toBe(false);
    // The new store takes up the stored 4, and 4 + 1 = 5 reaches the limit.
    fail(start(), 1);

    // With 1 ms left, `blockUntil` is still above the present time and the block holds. One
    // millisecond later both are equal, which counts as over.
    vi.advanceTimersByTime(15 * 60_000 - 1);
    const blocked = start();
    blocked.dispatch(securityActions.checkBlockStatus());
    expect(securitySelectors.isBlocked(blocked.getState())).toBe(true);

    vi.advanceTimersByTime(1);
    blocked.dispatch(securityActions.checkBlockStatus());
    for (const store of [blocked, start()]) {
      expect(securitySelectors.isBlocked(store.getState())).toBe(false);
      expect(securitySelectors.getFailedAttempts(store.getState())).toBe(0);
    }
  });

  test('a block that ran out while the application was closed has ended', () => {
    const store = start();
    fail(store, 5);
    vi.advanceTimersByTime(15 * 60_000);
    // No `checkBlockStatus` is dispatched here: loading the record must drop the expired block and
    // its count by itself.
    expect(start().getState().security).toMatchObject({ isBlocked: false, failedAttempts: 0 });
  });

  test('count together in two tabs, which share the block as well', () => {
    const [one, other] = [start(), start()];
    fail(one, 2);
    // This store has counted 0 itself but finds 2 in storage, so it goes on from the higher
    // number: 2 + 1 = 3.
    fail(other, 1);
    // `one` still holds 2 in memory. Storing an unrelated setting must not overwrite the 3 that
    // the other tab has written.
    one.dispatch(securityActions.setLockTime('5min'));
    expect(stored()).toMatchObject({ failedAttempts: 3, lockTime: '5min' });
    fail(one, 2);
    other.dispatch(securityActions.checkBlockStatus());
    expect(securitySelectors.isBlocked(other.getState())).toBe(true);
  });

  test('block no longer than 15 minutes, also when the clock was wrong', () => {
    const store = start();
    const now = Date.now();
    // The block begins with the clock a day ahead and would end a day and 15 minutes from `now`.
    // Once the clock is right again, `getBlockEnd` cuts that to 15 minutes, both in the running
    // store and on loading.
    vi.setSystemTime(now + 86_400_000);
    fail(store, 5);
    vi.setSystemTime(now);
    store.dispatch(securityActions.checkBlockStatus());
    for (const { getState } of [store, start()]) {
      expect(securitySelectors.getBlockUntil(getState())).toBe(now + 15 * 60_000);
    }
  });

  test('are forgotten after an unlock', () => {
    const store = start();
    fail(store, 5);
    store.dispatch(securityActions.setPinChecked(true));
    expect(stored()).toMatchObject({ failedAttempts: 0 });
    expect(stored()).not.toHaveProperty('blockUntil');
  });

  test('typed to confirm an action leave only the password, until the next unlock', () => {
    const { dispatch, getState } = start();
    for (const isSpent of [false, false, true]) {
      dispatch(securityActions.incrementVerificationFailedAttempts());
      expect(securitySelectors.isPinSpent(getState())).toBe(isSpent);
    }
    // Locking returns before the counter is reset. If it did not, locking the application would be
    // enough to gain three more tries.
    dispatch(securityActions.setPinChecked(false));
    expect(securitySelectors.isPinSpent(getState())).toBe(true);
    dispatch(securityActions.setPinChecked(true));
    expect(securitySelectors.isPinSpent(getState())).toBe(false);
  });
});

describe('stored records of any age', () => {
  test('a record that held the PIN itself is rewritten, and the PIN still unlocks', () => {
    storage.set('security_data', JSON.stringify({ pinCode: '4071', isSecurityOptional: true }));
    const store = start();
    expect(stored().pinCode).toMatch(/^[0-9a-f]{32}:[0-9a-f]{64}$/);
    expect(matchesPinVerifier('4071', stored().pinCode)).toBe(true);
    // `isSecurityRequired` is false while security is optional, so the stored flag has to give way
    // to the PIN.
    expect(securitySelectors.isSecurityRequired(store.getState())).toBe(true);
    // Otherwise the application would ask for a new PIN.
    expect(securitySelectors.isSecuritySetupCompleted(store.getState())).toBe(true);
  });

  // Broken JSON falls back to the defaults, and an unknown lock time to 'never'. A record that
  // only says security is optional counts as a finished setup.
  test.each([
    ['{', { pinCode: null, isPinChecked: true, lockTime: 'never', isSecuritySetupCompleted: false }],
    ['{"lockTime":"2days","biometryType":"FaceID"}', { lockTime: 'never', biometryType: 'Biometrics' }],
    ['{"isSecurityOptional":true}', { isSecurityOptional: true, isSecuritySetupCompleted: true }],
  ])('%s', (record, expected) => {
    storage.set('security_data', record);
    expect(start().getState().security).toMatchObject(expected);
  });
});

test('going without a PIN, setting one later, removing it, leaving', () => {
  const store = start();
  const { security: untouched } = store.getState();
  store.dispatch(securityActions.setInSetupProcess(true));
  store.dispatch(securityActions.skipSecuritySetup());
  expect(store.getState().security).toMatchObject({ isSecurityOptional: true, isInSetupProcess: false });

  store.dispatch(securityActions.setPinCode('4071'));
  store.dispatch(securityActions.setBiometryEnabled(true));
  // Locks only because `setPinCode` has withdrawn the earlier choice to go without a PIN.
  store.dispatch(securityActions.setPinChecked(false));
  expect(securitySelectors.isSecurityRequired(store.getState())).toBe(true);

  store.dispatch(securityActions.clearPinCode());
  expect(stored()).toMatchObject({ pinCode: null, biometryEnabled: false, isSecuritySetupCompleted: true });
  expect(securitySelectors.isSecurityRequired(store.getState())).toBe(false);

  store.dispatch(securityActions.clean());
  expect(stored()).toBeNull();
  expect(store.getState().security).toEqual(untouched);
});

// Above 60,000 ms the minutes are rounded up, so 60,001 ms reads "2 min" and the next step down is
// "60 sec"; "1 min" never appears.
test.each([
  [900_000, '15 min'],
  [60_001, '2 min'],
  [60_000, '60 sec'],
  [1, '1 sec'],
  [0, '0 sec'],
  [-5_000, '0 sec'],
])('%i ms of a block read "%s"', (ms, text) => expect(formatPinBlockRemaining(ms)).toBe(text));

test('an unknown lock time counts as the default', () => {
  expect(getLockTimeLabel('2days' as 'never')).toBe('Never');
});

// Five minutes are 300,000 ms, and reaching the limit exactly already locks.
test.each([
  ['immediate', 0, true],
  ['never', Number.MAX_SAFE_INTEGER, false],
  ['5min', 299_999, false],
  ['5min', 300_000, true],
  ['2days' as 'never', Number.MAX_SAFE_INTEGER, false],
] as const)('lock time %s, away for %i ms: locks %s', (lockTime, elapsed, locks) => {
  expect(shouldLockAfterBackground(lockTime, elapsed)).toBe(locks);
});
