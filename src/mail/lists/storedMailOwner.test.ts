/*
 * Checks whose stored mail is found in three states of the session: none, one with a user, and one
 * whose user id is still empty.
 */
import { beforeEach, expect, test } from 'vitest';
import { userActions } from '@/accounts/authSlice';
import { createTestStore } from '@/api/testing/createTestStore';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import type { MailboxRecord } from '@/mail/folders/types';
import { findStoredMailOwner } from './storedMailOwner';

// Storing folders makes alice the last user, whom the first case falls back to and the other two
// must not return.
beforeEach(() => folderColdStartCache.putMailboxes('alice', [{ id: 'inbox' } as MailboxRecord]));

test.each([
  ['that of the last user, while no session is known', undefined, 'alice'],
  ['that of the session’s user', { userId: 'bob' }, 'bob'],
  ['none, if the session doesn’t know its user yet', { userId: '', accessToken: 'token' }, null],
])('the stored mail that may be shown is %s', (_rule, session, owner) => {
  const store = createTestStore();
  store.dispatch(userActions.clean());
  if (session) store.dispatch(userActions.registerAuthSession(session));
  expect(findStoredMailOwner(store.getState())).toBe(owner);
});
