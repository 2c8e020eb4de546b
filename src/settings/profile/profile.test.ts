/*
 * Checks the rules behind the profile page without rendering it: which accounts are listed and how
 * they are named, when the recovery email invitation shows, and how a swiped row moves and
 * settles. The functions under test are called directly with plain values.
 */
import { expect, test } from 'vitest';
import { getAccountDisplay } from '@/accounts/accountDisplay';
import { buildDeviceAccount, canAddAccount, getOtherAccounts } from '@/accounts/accountList';
import type { RecoveryEmailStatus, UserProfile } from '@/accounts/types';
import {
  dismissRecoveryEmailNudge,
  shouldNudgeForRecoveryEmail,
} from '@/auth/recoveryEmail/recoveryEmailNudge';
import { followFinger, getPillLook, settleRow } from './accountRowMotion';

const account = (userId: string, addedAt = 0) =>
  buildDeviceAccount({ userId, isEnterpriseUser: false, addedAt });

// Sorted by addedAt the ids are a, b, c, d, and taking out the active 'b' leaves a, c, d. The
// array has five entries but only four count, so there is still room; 'e' makes five and fills it.
test('other accounts are listed by age; one without an id is neither listed nor counted', () => {
  const accounts = [account('c', 3), account('', 0), account('a', 1), account('b', 2), account('d', 4)];
  expect(getOtherAccounts(accounts, 'b').map(({ userId }) => userId)).toEqual(['a', 'c', 'd']);
  expect(canAddAccount(accounts)).toBe(true);
  expect(canAddAccount([...accounts, account('e', 5)])).toBe(false);
});

// The name falls back from the full name to the part of the address before the @, and then to
// "Account" when that part is empty too. The address falls back to the user id.
test.each([
  [{ fullName: 'Bob Stone', mainAddress: 'bob@vorlix.example' }, 'Bob Stone', 'bob@vorlix.example'],
  [{ fullName: '', mainAddress: 'bob@vorlix.example' }, 'bob', 'bob@vorlix.example'],
  [{ mainAddress: '@vorlix.example' }, 'Account', '@vorlix.example'],
  [{}, 'Account', 'u1'],
])('%o is listed as %s, %s', (fields, name, address) => {
  expect(getAccountDisplay({ ...account('u1'), ...fields })).toEqual({ name, address });
});

/**
 * The double cast allows a profile with nothing but the status, the one field these cases set.
 */
const isInvited = (activeUserId: string | null, status?: RecoveryEmailStatus) =>
  shouldNudgeForRecoveryEmail({
    activeUserId,
    data: { recoveryEmailStatus: status } as Partial<UserProfile> as UserProfile,
  });

// An unknown status brings no invitation, and without an active user there is none for any of the
// four.
test.each<[RecoveryEmailStatus | undefined, boolean]>([
  ['not_set', true],
  ['not_verified', true],
  ['verified', false],
  [undefined, false],
])('with a recovery e-mail that is "%s" the invitation shows: %s', (status, expected) => {
  expect(isInvited('u1', status)).toBe(expected);
  expect(isInvited(null, status)).toBe(false);
});

// The dismissal outlasts the call, so it uses 'u2', an id that no other case here relies on.
test('a dismissed invitation is hidden for that account only', () => {
  dismissRecoveryEmailNudge('u2');
  expect([isInvited('u2', 'not_set'), isInvited('u1', 'not_set')]).toEqual([false, true]);
});

test('a row moves only to the left, and more slowly beyond the point where it logs out', () => {
  expect([followFinger(0, 50, 166), followFinger(0, -50, 166), followFinger(-94, -10, 166)]).toEqual([
    0, -50, -104,
  ]);
  // The bound is -210: of the 400 points the finger travels, fewer than 210 reach the row.
  expect(followFinger(0, -400, 166)).toBeGreaterThan(-166 - 44);
});

// With a threshold of 166, ten points from rest are enough to open, and going back from -94 to -80
// closes. Reaching exactly -166 commits, but a speed of 100 to the right closes the row even at
// -200.
test.each([
  [0, -10, 0, 'open'],
  [-94, -80, 0, 'close'],
  [0, -166, 0, 'commit'],
  [0, -200, 100, 'close'],
  [0, 0, 0, 'close'],
])('a swipe from %i, released at %i with speed %i: %s', (start, end, velocity, decision) => {
  expect(settleRow(start, end, velocity, 166)).toBe(decision);
});

// At 94 the width is 94 - 2 * 8 = 78, just the minimum; at 200 it is 184. Opacity is full from 56
// on, and scale from 94 on.
test('the "Log Out" button grows from the edge', () => {
  expect([0, 94, 200].map(getPillLook)).toEqual([
    { width: 78, opacity: 0, scale: 0.5 },
    { width: 78, opacity: 1, scale: 1 },
    { width: 184, opacity: 1, scale: 1 },
  ]);
});
