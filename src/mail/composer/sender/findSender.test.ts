import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { aliasApi } from '@/addresses/aliases/aliasApi';
import { aliasActions } from '@/addresses/aliases/aliasSlice';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { createTestStore } from '@/api/testing/createTestStore';
import { userApi } from '@/auth/userApi';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { findSender, getWantedSender } from './findSender';

let store: ReturnType<typeof createTestStore>;

beforeEach(async () => {
  await service.reset();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  store = createTestStore();
  store.dispatch(userActions.clean());
  store.dispatch(userActions.registerAuthSession({ userId: 'u_alice', accessToken: 'legacy-u_alice' }));
  await store.dispatch(userApi.endpoints.getProfile.initiate());
  await store.dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ASK_SERVICE));
});
afterAll(async () => {
  vi.restoreAllMocks();
  await service.close();
});

/** The sender's address if it isn't the main one; otherwise the result of the search. */
async function find(params: ComposerRouteParams): Promise<string | undefined> {
  const finding = await store.dispatch(findSender(getWantedSender(params)!));
  if (finding.kind === 'missing') return finding.isCertain ? 'gone' : 'unknown';
  return finding.sender?.address ?? 'main';
}
const answer = (replyFromAddressId: string): ComposerRouteParams => ({
  mode: 'reply',
  data: { replyFromAddressId },
});
const draft = (address: string): ComposerRouteParams => ({
  mode: 'draft',
  data: { from: { name: '', address } },
});
const countReadings = async () => (await service.log()).filter((line) => line === 'GET /v1/addresses').length;

describe.each([
  ['known', () => {}],
  ['still loading', () => store.dispatch(aliasActions.clean())],
  [
    'older than the address',
    () => store.dispatch(aliasActions.setData(store.getState().alias.data.slice(0, 1))),
  ],
])('while the list of addresses is %s', (_, forget) => {
  beforeEach(() => void forget());

  test.each([
    ['an answer leaves from the alias that was written to', answer('ad_alice_sales'), 'sales@vorlix.example'],
    ['an answer to the main address leaves from it', answer('ad_alice'), 'main'],
    ['a draft goes on from its alias', draft('news@vorlix.example'), 'news@vorlix.example'],
    ['an answer to an address that the account no longer has', answer('ad_gone'), 'gone'],
    ['a draft from an address that the account no longer has', draft('gone@vorlix.example'), 'gone'],
    [
      'an answer to a message that has not been opened',
      { mode: 'reply', data: { mailboxId: 'alice-inbox', replyToId: '53' } },
      'news@vorlix.example',
    ],
  ] satisfies [string, ComposerRouteParams, string][])('%s', async (_title, params, sender) => {
    expect(await find(params)).toBe(sender);
  });
});

test('mail to a hidden or deactivated alias is answered from the main address', async () => {
  const { id } = store.getState().alias.hideMyMail[0]!;
  expect(await find(answer(id))).toBe('main');
  await service.dev('POST', '/records', { kind: 'address', id: 'ad_alice_sales', set: { active: false } });
  await store.dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ASK_SERVICE));
  expect(await find(answer('ad_alice_sales'))).toBe('main');
  expect(await find(draft('sales@vorlix.example'))).toBe('sales@vorlix.example');
});

test('the addresses are read again only if one is missing, which counts as deleted only after an answer', async () => {
  const before = await countReadings();
  await find(answer('ad_alice_sales'));
  expect(await countReadings()).toBe(before);
  await service.dev('POST', '/rules', { path: '^/v1/addresses', status: 503 });
  expect(await find(answer('ad_gone'))).toBe('unknown');
});

test('a new letter and a draft without a sender use the main address', () => {
  expect(
    [{}, { mode: 'new', data: {} }, { mode: 'draft', data: {} }].map((params) =>
      getWantedSender(params as ComposerRouteParams),
    ),
  ).toEqual([null, null, null]);
});
