/*
 * Checks how a deletion ends when its answer is lost, misleading or late, using a real store
 * against a local service. Each test starts from a reset service and a fresh sign-in, sets rules
 * that disturb particular requests, and then compares the reported end with what can be known. The
 * rules must be in place before the request they are meant for.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});
// The real navigator would load all screens.
vi.mock('@/navigation/navigationRef', () => ({ navigationRef: { isReady: () => false } }));
// Callbacks handed to it are never run, so no work is left waiting for a frame.
vi.stubGlobal('requestAnimationFrame', () => 0);

import { guardAccount } from '@/accounts/accountGuard';
import { expectSessionEnd } from '@/accounts/sessionMarks';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { createTestStore } from '@/api/testing/createTestStore';
import { keepCookies } from '@/api/testing/keepCookies';
import { signInWithPassword } from '@/auth/signIn/signIn';
import type { StoreAccess } from '@/store/state';
import { ACCOUNTS } from '../../../service/testing/client';
import { enterpriseApi } from '../enterpriseApi';
import { deleteOrganization } from './deletion';

const forgetCookies = keepCookies();
const { address, password, phrase } = ACCOUNTS.olivia;
let store: StoreAccess;

// The reset must come before the sign-in: earlier tests leave rules and ended sessions behind,
// which could disturb it.
beforeEach(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await service.reset();
  store = createTestStore() as unknown as StoreAccess;
  const input = { email: address, username: address, password };
  await store.dispatch(signInWithPassword(input, new AbortController().signal));
});
// The service is closed last, after the mocks, the globals and the cookies have been put back.
afterAll(async () => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  forgetCookies();
  await service.close();
});

/**
 * The seed action ends the owner's own session, so it runs inside expectSessionEnd. The guard is
 * taken at the call, from the account that is active then.
 */
const destroy = () =>
  expectSessionEnd('u_olivia', () =>
    store.dispatch(
      deleteOrganization({
        mode: 'destroy',
        seed: phrase,
        workspaceId: 'ws_1',
        ownerUserId: 'u_olivia',
        asked: guardAccount(store.getState),
      }),
    ),
  );
/**
 * Limits a rule to the destruction by method and by the end of the path, so the requests around it
 * are answered normally.
 */
const answerDestruction = (rule: object) =>
  service.dev('POST', '/rules', { method: 'DELETE', path: '/destroy$', ...rule });

// The 401 alone looks like a refusal, but here it follows a destruction that has taken effect, and
// so must count as done.
test('destroying succeeds if the network repeats the request', async () => {
  await answerDestruction({ after: true, status: 401, body: { error: 'Unauthorized' } });
  expect(await destroy()).toMatchObject({ kind: 'done' });
});

test.each([401, 503])(
  'a session that was ended elsewhere does not prove that the organisation was destroyed (%i)',
  async (status) => {
    // The session ends before the destruction is asked for, so a refusal has another explanation
    // and can't serve as proof. The same must hold for 401 and 503.
    await service.dev('POST', '/sessions/expire', { userId: 'u_olivia', refresh: 'refused' });
    await answerDestruction({ status, body: { error: 'No' } });
    expect(await destroy()).toMatchObject({ kind: 'failed' });
  },
);

test('nothing is destroyed while the service can’t say whether the session is alive', async () => {
  // Only the first refresh loses its answer, which leaves the state of the session open just when
  // the destruction would be sent.
  await service.dev('POST', '/rules', { path: '/auth/refresh$', times: 1, drop: true });
  await answerDestruction({ after: true, drop: true });
  expect(await destroy()).toMatchObject({ kind: 'failed' });
  // The failed end alone would not show whether a request went out; the log does.
  expect(await service.log()).not.toContain('DELETE /v1/workspaces/destroy');
});

test('a scheduled deletion is shown after a lost answer, even if an older record was being read', async () => {
  // The given fields come last and may replace the defaults, which limit a rule to one request.
  const order = (rule: object) => service.dev('POST', '/rules', { times: 1, after: true, ...rule });
  // Holds back the first list by 400 ms, so that it arrives after the deletion was asked for. The
  // anchors keep the rule from matching paths below the list.
  await order({ method: 'GET', path: '^/v1/workspaces$', delayMs: 400 });
  const older = store.dispatch(enterpriseApi.endpoints.getWorkspaces.initiate(undefined, ASK_SERVICE));
  // Waits until the older read has reached the service; without this the deletion could overtake
  // it, and use up its rule.
  await expect.poll(() => service.log()).toContain('GET /v1/workspaces');
  await order({ path: '/ws_1/', drop: true });
  const wish = { mode: 'schedule', seed: phrase, workspaceId: 'ws_1', ownerUserId: 'u_olivia' } as const;
  const asked = guardAccount(store.getState);
  expect(await store.dispatch(deleteOrganization({ ...wish, asked }))).toMatchObject({ kind: 'done' });
  // Lets the delayed read finish inside this test, before the service is closed.
  await older;
});
