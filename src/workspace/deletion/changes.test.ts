/*
 * Runs four changes to an organisation through the shared table of change tests, against a local
 * service: scheduling its end, calling that off, deleting it at once and destroying it. Each entry
 * pairs the change made by the app with the same change sent by another client, and says how to
 * read the result in the store and at the service. The first two are judged by the workspace
 * record, the last two by whether the account is still signed in.
 */
import { vi } from 'vitest';

/**
 * Hoisted, so that the service has started before the imports below are evaluated.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});
// The real navigator would load all screens.
vi.mock('@/navigation/navigationRef', () => ({ navigationRef: { isReady: () => false } }));

import { guardAccount } from '@/accounts/accountGuard';
import { signSeedAction } from '@/accounts/keys';
import { expectSessionEnd } from '@/accounts/sessionMarks';
import type { ChangeEnd } from '@/api/changes';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { testChanges } from '@/api/testing/changeTable';
import type { StoreAccess, StoreState } from '@/store/state';
import { ACCOUNTS, type TestClient } from '../../../service/testing/client';
import { enterpriseApi } from '../enterpriseApi';
import type { WorkspaceRecord } from '../types';
import {
  type DeletionMode,
  deleteOrganization,
  type KnownDeletionEnd,
  restoreOrganization,
} from './deletion';
import { settleUnansweredDeletion } from './unansweredDeletion';

const { phrase } = ACCOUNTS.olivia;
const { getWorkspaces } = enterpriseApi.endpoints;

/** Does what the page does: it signs out accounts after a success, and reads the record again after a failure. */
const conclude =
  ({ dispatch }: StoreAccess) =>
  async (end: KnownDeletionEnd): Promise<KnownDeletionEnd> => {
    // The answer is awaited, so the sign-out is complete before the end is reported.
    if (end.kind === 'done') await end.answer?.();
    if (end.kind === 'failed') void dispatch(getWorkspaces.initiate(undefined, ASK_SERVICE));
    return end;
  };
/**
 * Resolves with the first end that is known, which may be before the work is over: an 'unknown'
 * end is handed out at once, together with a promise for the final one.
 */
const remove = (mode: DeletionMode) => (store: StoreAccess) =>
  new Promise<ChangeEnd<unknown, unknown>>((resolve) => {
    const wish = { mode, seed: phrase, workspaceId: 'ws_1', ownerUserId: 'u_olivia' };
    const work = async () => {
      const asked = guardAccount(store.getState);
      const end = await store.dispatch(deleteOrganization({ ...wish, asked }));
      if (end.kind !== 'unknown') return resolve(await conclude(store)(end));
      // Concluding is attached to the promise itself, so the caller and the wait below share one
      // run of it.
      const known = end.known.then(conclude(store));
      resolve({ ...end, known });
      // Keeps the work inside expectSessionEnd open until the outcome is settled; otherwise the
      // expected end of the session would be over too early.
      await known;
    };
    void expectSessionEnd('u_olivia', work);
  });
/**
 * Signs the same kind of request as the app but sends it directly from another client, so this
 * store hears nothing of it. The target is the workspace unless another ID is given, as for the
 * destruction, which names the owner.
 */
const removeElsewhere =
  (path: string, action: Parameters<typeof signSeedAction>[0]['action'], targetId = 'ws_1') =>
  async (device: TestClient) => {
    const body = await signSeedAction({ seed: phrase, action, targetId });
    await device.send('DELETE', path, { body });
  };

/** Whether the organisation's record shows the end of it. */
const RECORD = {
  login: 'olivia' as const,
  read: ({ dispatch }: StoreAccess) => dispatch(getWorkspaces.initiate()),
  shown: (state: StoreState) => describe(getWorkspaces.select()(state as never).data),
  held: async (_state: unknown, device: TestClient) => describe((await device.get('/v1/workspaces')).body),
};
/**
 * Reduces an answer to its dates, so the store and the service can be compared. Without an answer
 * it gives undefined, which differs from an empty list. RECORD calls it only later, so it may be
 * declared below.
 */
const describe = (answer?: { workspaces: WorkspaceRecord[] }) =>
  answer?.workspaces.map(({ deletionScheduledAt }) => deletionScheduledAt);

/** The accounts that are signed in on this device. */
const ACCOUNT = {
  login: 'olivia' as const,
  // There is no record to read after such an end; settling the unanswered deletion is what updates
  // the accounts.
  read: ({ dispatch }: StoreAccess) => dispatch(settleUnansweredDeletion()),
  shown: ({ user }: StoreState) => user.accounts.some(({ userId }) => userId === 'u_olivia'),
  // One session that has not ended is enough for the account to count as signed in.
  held: ({ sessions }: { sessions: { state: string }[] }) => sessions.some(({ state }) => state !== 'ended'),
};

const schedule = removeElsewhere('/v1/workspaces/ws_1/schedule', 'workspace:schedule-deletion');

testChanges(service, {
  'an end that is scheduled': {
    ...RECORD,
    method: 'DELETE',
    path: '/v1/workspaces/ws_1/schedule$',
    change: remove('schedule'),
    elsewhere: schedule,
  },
  'an end that is called off': {
    ...RECORD,
    method: 'PATCH',
    path: '/v1/workspaces/ws_1/restore$',
    prepare: remove('schedule'),
    // The schedule made by prepare comes first, because there must be a deletion to call off.
    change: ({ dispatch }) => dispatch(restoreOrganization('ws_1')),
    elsewhere: (device) => device.send('PATCH', '/v1/workspaces/ws_1/restore'),
  },
  'an organisation that is deleted at once': {
    ...ACCOUNT,
    method: 'DELETE',
    path: '/v1/workspaces/ws_1/immediately$',
    change: remove('delete'),
    elsewhere: removeElsewhere('/v1/workspaces/ws_1/immediately', 'workspace:delete'),
  },
  'an organisation that is destroyed': {
    ...ACCOUNT,
    method: 'DELETE',
    path: '/v1/workspaces/destroy$',
    change: remove('destroy'),
    elsewhere: removeElsewhere('/v1/workspaces/destroy', 'enterprise:account-destroy', 'u_olivia'),
  },
});
