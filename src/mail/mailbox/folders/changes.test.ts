/*
 * Describes each folder change as a table entry and passes the table to testChanges together with
 * a local service. An entry pairs the app's own action with the equal request from another device,
 * and says how to read the folders, what the store shows and what the service holds. Both sides
 * are reduced to the same plain form, so that they can be compared.
 */
import { vi } from 'vitest';

/**
 * Hoisted code runs before the static imports, so the service has started when the app's modules
 * load. That is also why its helper is imported dynamically.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import type { UserProfile } from '@/accounts/types';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { testChanges } from '@/api/testing/changeTable';
import { formatMailboxes } from '@/mail/folders/folderModel';
import { buildMailboxPositions } from '@/mail/folders/folderOrder';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import type { MailboxRecord } from '@/mail/folders/types';
import type { StoreAccess, StoreState } from '@/store/state';
import type { TestClient } from '../../../../service/testing/client';
import { createFolder, deleteFolder, renameFolder } from './folderChanges';
import { saveFolderOrder } from './saveFolderOrder';

const describeFolders = (folders: MailboxRecord[]) => folders.map(({ id, path, total }) => [id, path, total]);
/** The request, and the same one from another device. */
const by = (method: string, path: string, body?: object) => ({
  method,
  path: `${path.replace('?', '[?]')}$`,
  elsewhere: (device: TestClient) => device.send(method, path, { body }),
  read: ({ dispatch }: StoreAccess) =>
    dispatch(mailboxApi.endpoints.getMailboxes.initiate({ mailbox: '' }, ASK_SERVICE)),
  shown: ({ mailbox }: StoreState) => describeFolders(mailbox.data),
  // The service's raw folders pass through formatMailboxes first, to have the same form as those
  // in the store.
  held: ({ folders }: { folders: MailboxRecord[] }) => describeFolders(formatMailboxes(folders)),
});
const LETTERS = { path: 'Letters' };
const SYSTEM = ['inbox', 'sent', 'drafts', 'junk', 'trash'].map((name) => `alice-${name}`);
/**
 * Differs from the order without saved positions, in which Receipts comes before Travel and Later.
 */
const ORDER = [...SYSTEM, 'alice-travel', 'alice-later', 'alice-receipts'];
const mailboxPositions = buildMailboxPositions(ORDER.map((id) => ({ id })));

testChanges(service, {
  'a new folder': {
    ...by('POST', '/v1/mailboxes', LETTERS),
    change: ({ dispatch }) => dispatch(createFolder('Letters')),
  },
  'a renamed folder': {
    ...by('PATCH', '/v1/mailboxes/alice-travel', LETTERS),
    change: ({ dispatch }) => dispatch(renameFolder('alice-travel', 'Letters')),
  },
  'a deleted folder whose mail moves': {
    ...by('DELETE', '/v1/mailboxes/alice-travel?moveTo=alice-receipts'),
    // This path has a query. `by` turns its question mark into [?], since a bare one would be a
    // quantifier in the pattern.
    change: ({ dispatch }) => dispatch(deleteFolder('alice-travel', 'alice-receipts')),
  },
  'an order of folders': {
    ...by('PATCH', '/v1/users/profile', { mailboxPositions }),
    change: ({ dispatch }) => dispatch(saveFolderOrder(ORDER)),
    // Replaces the `shown` that was spread in above, so it must come after the spread. Only the
    // sequence of ids matters here.
    shown: ({ mailbox }) => mailbox.data.map(({ id }) => id),
    // A profile without positions says nothing about the order, so the service's own sequence of
    // folders counts instead.
    held: ({ profile, folders }: { profile: UserProfile; folders: MailboxRecord[] }) =>
      (profile.mailboxPositions.length > 0 ? profile.mailboxPositions : folders).map(({ id }) => id),
  },
});
