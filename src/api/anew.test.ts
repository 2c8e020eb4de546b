/*
 * Checks that the store shows a change even when a reading begun before it is still under way.
 * Each test holds back the answer to such a reading, makes the change, loses the answer to that as
 * well, and compares a piece of the state from before and after. `requests` ties each path of the
 * service to the endpoint that reads it, and `changes` lists the cases. The service runs locally
 * and is reset before each test, and the store is new each time.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * Hoisted, so the service is already running when the modules imported below are loaded.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('./testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { aliasApi } from '@/addresses/aliases/aliasApi';
import { removeHiddenAddress } from '@/addresses/aliases/changeAlias';
import { autoreplyApi } from '@/addresses/autoReply/autoreplyApi';
import { saveAutoReply } from '@/addresses/autoReply/saveAutoReply';
import { blacklistApi } from '@/addresses/blocked/blacklistApi';
import { unblockSender } from '@/addresses/blocked/changeSender';
import { removeSignature, saveSignature } from '@/addresses/signatures/saveSignature';
import { signatureApi } from '@/addresses/signatures/signatureApi';
import { GARDEN_SIGNATURE, MAY_REPLY } from '@/addresses/testing/forms';
import { endSession } from '@/auth/activeSessions/endSessions';
import { settingApi } from '@/auth/settingApi';
import { userApi } from '@/auth/userApi';
import { changePassword } from '@/settings/account/changePassword';
import type { AppThunk, StoreAccess, StoreState } from '@/store/state';
import { ACCOUNTS } from '../../service/testing/client';
import { ASK_SERVICE } from './freshAnswers';
import { createTestStore } from './testing/createTestStore';

const { password } = ACCOUNTS.alice;
/**
 * The keys do double duty: `read` finds the endpoint by them, and behind "/v1" they are the paths
 * in the service's rules and log.
 */
const requests = {
  '/addresses': aliasApi.endpoints.getAliases,
  '/addresses/hidden/limit': aliasApi.endpoints.getHmmNumberAndLimit,
  '/auth/sessions': settingApi.endpoints.getSessions,
  '/autoreplies': autoreplyApi.endpoints.getAutoreply,
  '/blacklists/senders': blacklistApi.endpoints.getSenders,
  '/signatures': signatureApi.endpoints.getSignatures,
  '/users/profile': userApi.endpoints.getProfile,
};
type Path = keyof typeof requests;

let store: StoreAccess;
// All endpoints are typed as this one.
const read = (path: Path) =>
  store.dispatch((requests[path] as (typeof requests)['/addresses']).initiate(undefined, ASK_SERVICE));

beforeEach(async () => {
  await service.reset();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  store = createTestStore() as unknown as StoreAccess;
  store.dispatch(userActions.clean());
  const session = { userId: 'u_alice', password, accessToken: 'legacy-u_alice' };
  store.dispatch(userActions.registerAuthSession(session));
  // Fills the store, from which the changes take the ids of what they remove. These readings also
  // leave the first log line that each test counts.
  await Promise.all(Object.keys(requests).map((path) => read(path as Path)));
});
afterAll(async () => {
  vi.restoreAllMocks();
  await service.close();
});

/**
 * Built from the state at the time of the test, because the ids are known only once the store is
 * filled.
 */
type Change = (state: StoreState) => AppThunk<Promise<unknown>>;
/**
 * Title, path of the reading that is held back, the change, and the part of the state that must
 * differ afterwards.
 */
const changes: [string, Path, Change, show: (state: StoreState) => unknown][] = [
  [
    'a deleted address',
    '/addresses/hidden/limit',
    ({ alias }) => removeHiddenAddress(alias.hideMyMail[0]!.id),
    ({ alias }) => alias.currentHmmCount,
  ],
  [
    'an ended session',
    '/auth/sessions',
    ({ settings }) => endSession(settings.sessions[0]!.id),
    ({ settings }) => settings.sessions.length,
  ],
  ['an auto-reply', '/autoreplies', () => saveAutoReply(MAY_REPLY), ({ settings }) => settings.autoreply],
  [
    'an unblocked sender',
    '/blacklists/senders',
    ({ blacklist }) => unblockSender(blacklist.data[0]!),
    ({ blacklist }) => blacklist.data.length,
  ],
  [
    'a new signature',
    '/signatures',
    () => saveSignature(undefined, GARDEN_SIGNATURE),
    (state) => state.signature.data.length,
  ],
  [
    'a deleted signature',
    '/signatures',
    (state) => removeSignature(state.signature.data[0]!.id),
    (state) => state.signature.data.length,
  ],
  [
    'a new password',
    '/users/profile',
    () => changePassword({ currentPassword: password, newPassword: 'Fresh#2025' }),
    ({ user }) => user.phrases,
  ],
];

test.each(changes)(
  '%s counts, although an answer from before it comes last',
  async (_name, path, change, show) => {
    const before = show(store.getState());
    // A rule for one request. With `after` the trouble hits the answer, not the request: the older
    // reading must bring the old data, and the change must be made although its answer gets lost.
    const order = (rule: object) => service.dev('POST', '/rules', { times: 1, after: true, ...rule });
    // The anchors keep the delay away from longer paths: "/addresses/hidden/limit" begins with
    // "/addresses" too.
    await order({ method: 'GET', path: `^/v1${path}$`, delayMs: 200 });
    const older = read(path);
    // One line is from the set-up, the second from `older`. Without this wait the change could
    // reach the service first, and the reading would no longer be older.
    await expect
      .poll(async () => (await service.log()).filter((line) => line === `GET /v1${path}`))
      .toHaveLength(2);
    // The answer to the change is lost, so only a new reading can tell whether it was made.
    await order({ path: '^/v1/', drop: true });
    const outcome = await store.dispatch(change(store.getState()));
    // The changes name their success differently, so any of these words will do. The quotes keep a
    // longer word that merely contains one, such as "unchanged", from matching.
    expect(JSON.stringify(outcome)).toMatch(/"(changed|ended|saved|unblocked|done)"/);
    expect(show(store.getState())).not.toEqual(before);
    await older;
  },
);
