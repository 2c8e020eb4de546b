import { beforeEach, expect, test } from 'vitest';
import { userActions } from '@/accounts/authSlice';
import { createTestStore } from '@/api/testing/createTestStore';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import type { MailboxRecord } from '@/mail/folders/types';
import { findStoredMailOwner } from './storedMailOwner';

beforeEach(() => folderColdStartCache.putMailboxes('alice', [{ id: 'inbox' } as MailboxRecord]));

test.each([
  ['nobody known yet shows the last user’s', undefined, 'alice'],
  ['a session that names its user shows that one’s', { userId: 'bob' }, 'bob'],
  ['a session that may be anybody’s shows nobody’s', { userId: '', accessToken: 'token' }, null],
])('stored mail: %s', (_rule, session, owner) => {
  const store = createTestStore();
  store.dispatch(userActions.clean());
  if (session) store.dispatch(userActions.registerAuthSession(session));
  expect(findStoredMailOwner(store.getState())).toBe(owner);
});
