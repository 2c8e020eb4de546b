/*
 * Exercises the cooldown record with explicit times, so no test depends on the real clock. States
 * are built by passing one record function's result to the next, then read through the functions
 * that give seconds or validity.
 */
import { expect, test } from 'vitest';
import {
  createResendCooldownState,
  getCountdownTitle,
  getFrozenMessage,
  getRecoveryCooldownKey,
  getSecondsUntilSend,
  getSecondsUntilUnfrozen,
  hasValidCode,
  type ResendCooldownState,
  recordBlock,
  recordError,
  recordSend,
} from './resendCooldown';

const START = 1_800_000_000_000;
const at = (seconds: number) => START + seconds * 1000;
/**
 * Replays the sends in the given order, each at its own time, starting from an empty record.
 */
const sendAt = (...times: number[]): ResendCooldownState =>
  times.reduce((state, time) => recordSend(state, at(time)), createResendCooldownState());

// The longest wait wins. Sends at 0, 60 and 120 fill the window that ends at 300, which leaves 180
// s at 120. With the third at 250, the minute after it ends at 310, later than the window, so 60 s
// remain.
test.each([
  ['one send', [0], 0, 60],
  ['three in a window wait for its end', [0, 60, 120], 120, 180],
  ['or for a minute, where that ends later', [0, 60, 250], 250, 60],
  ['a send at the window’s end begins another', [0, 60, 120, 300], 300, 60],
  ['a part of a second counts whole', [0], 0.999, 60],
  ['it ends by itself', [0], 60, 0],
  ['no wait is left of a clock that was an hour ahead', [3600, 3660, 3720], 0, 0],
  ['nor of the three sends that it counted', [3600, 3660, 3720, 0], 0, 60],
])('%s', (_name, sends, now, seconds) => {
  expect(getSecondsUntilSend(sendAt(...sends), at(now))).toBe(seconds);
});

test('the service’s own wait is never shortened', () => {
  const blocked = recordError(createResendCooldownState(), at(0), {
    kind: 'cooldown',
    retryAfterSeconds: 80,
  });
  // The block until 80 outlasts the new one until 30.
  expect(getSecondsUntilSend(recordBlock(blocked, at(0), 30), at(0))).toBe(80);
  // With no time named, the fallback of 60 s counts from 80.
  expect(getSecondsUntilSend(recordError(blocked, at(80), { kind: 'rateLimited' }), at(80))).toBe(60);
  // A wrong code asks for no wait, so the same object comes back.
  expect(recordError(blocked, at(0), { kind: 'invalidCode' })).toBe(blocked);
});

test('after too many wrong codes none is accepted or mailed for ten minutes', () => {
  const frozen = recordError(createResendCooldownState(), at(0), { kind: 'tooManyAttempts' });
  // The freeze from 0 still runs at 100, so its end stays at 600 and 500 s remain for both codes
  // and sends.
  const again = recordError(frozen, at(100), { kind: 'tooManyAttempts' });
  expect([getSecondsUntilUnfrozen(again, at(100)), getSecondsUntilSend(again, at(100))]).toEqual([500, 500]);
  // At exactly 600 the first freeze is over, so a new one starts in full.
  expect(getSecondsUntilUnfrozen(recordError(frozen, at(600), { kind: 'tooManyAttempts' }), at(600))).toBe(
    600,
  );
});

test('a code is valid for 15 minutes', () => {
  expect([hasValidCode(sendAt(0), at(899.999)), hasValidCode(sendAt(0), at(900))]).toEqual([true, false]);
  // A code that proves an address can't recover an account.
  expect(hasValidCode(sendAt(0), at(1), 'reset')).toBe(false);
});

test('a code that another device asked for is valid, but counts as no send', () => {
  // Three real sends would fill the window and leave 180 s. Here only the block counts, which ends
  // at 120 + 20.
  const told = [0, 60, 120].reduce(
    (state, time) => recordError(state, at(time), { kind: 'cooldown', retryAfterSeconds: 20 }, 'reset'),
    createResendCooldownState(),
  );
  expect(getSecondsUntilSend(told, at(120))).toBe(20);
  // The code may already be a minute old when the service reports a cooldown, so its validity is
  // 900 - 60 = 840 s from 120, which ends at 960.
  expect([hasValidCode(told, at(959), 'reset'), hasValidCode(told, at(960), 'reset')]).toEqual([true, false]);
});

// The title switches to minutes only above 60 s, while the frozen message uses them for every
// value.
test.each([
  [0, 'Send code', '0:00'],
  [45, 'Send code in 45', '0:45'],
  [60, 'Send code in 60', '1:00'],
  [61, 'Send code in 1:01', '1:01'],
  [599, 'Send code in 9:59', '9:59'],
])('%i s read "%s" and "%s"', (seconds, title, countdown) => {
  expect(getCountdownTitle('Send code', seconds)).toBe(title);
  expect(getFrozenMessage(seconds)).toBe(`Too many attempts. Try again in ${countdown}`);
});

// A user name and its address at the service's domain must share a key, or switching between them
// would evade the wait. Other domains stay in the key.
test.each([
  [' Alice ', 'account:alice'],
  ['alice@VORLIX.example', 'account:alice'],
  ['Mia@acme.example', 'account:mia@acme.example'],
  [undefined, 'account:'],
])('%s waits under %s', (login, key) => {
  expect(getRecoveryCooldownKey(login)).toBe(key);
});
