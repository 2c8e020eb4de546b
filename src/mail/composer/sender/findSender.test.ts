/*
 * Checks which address a letter leaves from, and whether Send would have to ask first. Each test
 * starts with Alice signed in and her addresses read from a local service. It may then forget part
 * of what the device knows, change records on the service or make it refuse. `find` runs
 * `findSender`, which may read more into the store, and only then judges the sender by the store's
 * state. Its short strings let one table of expectations serve several states of the address list.
 */
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { aliasApi } from '@/addresses/aliases/aliasApi';
import { aliasActions } from '@/addresses/aliases/aliasSlice';
import { accountMemory } from '@/addresses/known/accountMemory';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { createTestStore } from '@/api/testing/createTestStore';
import { userApi } from '@/auth/userApi';
import type { ComposerData, ComposerRouteParams } from '@/mail/routeParams';
import { findSender } from './findSender';
import { getUndecided, judge } from './undecided';

let store: ReturnType<typeof createTestStore>;

// The session must be registered before the profile and the addresses are requested.
// `accountMemory` lives outside the store, so a new store alone wouldn't empty it.
beforeEach(async () => {
  await service.reset();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  accountMemory.clear();
  store = createTestStore();
  store.dispatch(userActions.clean());
  store.dispatch(userActions.registerAuthSession({ userId: 'u_alice', accessToken: 'legacy-u_alice' }));
  await store.dispatch(userApi.endpoints.getProfile.initiate());
  await readAddresses();
});
afterAll(async () => {
  vi.restoreAllMocks();
  await service.close();
});

const readAddresses = () => store.dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ASK_SERVICE));
/**
 * Changes the record on the service only. The store learns of it when `readAddresses` runs again.
 */
const switchOff = (id: string) =>
  service.dev('POST', '/records', { kind: 'address', id, set: { active: false } });

const SALES = 'sales@vorlix.example';
const NEWS = 'news@vorlix.example';
const ALICE = 'alice@vorlix.example';

/** The name of the address that the letter would leave from, with "?" if Send asks, and "…" if it isn't known yet. */
async function find(params: ComposerRouteParams): Promise<string> {
  // `findSender` returns what is to be decided, not a verdict, so the judgement is made here,
  // after its requests have updated the store.
  const undecided = await store.dispatch(findSender(getUndecided(params), params));
  const verdict = judge(undecided, params, store.getState());
  const [name] = verdict.sender.address.split('@');
  return name + { decided: '', doubtful: '?', unknown: '…' }[verdict.is];
}
/**
 * Names the address by its id, while `draft` gives the address itself. An id that isn't in the
 * list therefore has no address to show unless the device remembers it.
 */
const answer = (replyFromAddressId: string, mode: 'reply' | 'forward' = 'reply'): ComposerRouteParams => ({
  mode,
  data: { replyFromAddressId },
});
const draft = (address: string, data: ComposerData = {}): ComposerRouteParams => ({
  mode: 'draft',
  data: { from: { name: '', address }, ...data },
});
/** This message came to news@. */
const answersNews = { referenceAction: 'reply', referenceMailboxId: 'alice-inbox', replyToId: '53' } as const;
const CAME_TO_HIDDEN = 54;
/**
 * Callers compare this with an earlier count, since the setup has already read the list.
 */
const countReadings = async () => (await service.log()).filter((line) => line === 'GET /v1/addresses').length;

// All 13 cases below run in each of these four states and expect the same sender: what the device
// has forgotten may cost a request, but must not change the result. The last state keeps one
// record, so the list looks complete although the wanted alias may be missing.
describe.each([
  ['known', () => {}],
  ['known from an earlier start', () => store.dispatch(aliasActions.clean())],
  [
    'not known on this device',
    () => {
      store.dispatch(aliasActions.clean());
      accountMemory.clear();
    },
  ],
  [
    'older than the address',
    () => store.dispatch(aliasActions.setData(store.getState().alias.data.slice(0, 1))),
  ],
])('while the list of addresses is %s', (_, forget) => {
  // Runs after the outer setup and so removes what that has just loaded. `void` drops the result,
  // as Vitest would take a returned function for a cleanup.
  beforeEach(() => void forget());

  test.each([
    ['an answer leaves from the alias that was written to', answer('ad_alice_sales'), 'sales'],
    ['an answer to the main address leaves from it', answer('ad_alice'), 'alice'],
    ['an answer to an address that the account no longer has', answer('ad_gone'), 'alice?'],
    [
      'an answer to a message that has not been opened',
      { mode: 'reply', data: { mailboxId: 'alice-inbox', replyToId: '53' } },
      'news',
    ],
    ['a draft goes on from its alias', draft(NEWS), 'news'],
    ['a draft from an address that the account no longer has', draft('gone@vorlix.example'), 'alice?'],
    ['the draft of an answer goes on from the address that was written to', draft(NEWS, answersNews), 'news'],
    ['the draft of an answer keeps the alias that was chosen for it', draft(SALES, answersNews), 'sales'],
    ['another device may have stored an interim sender', draft(ALICE, answersNews), 'alice?'],
    [
      'a forwarded message may leave from any address',
      draft(SALES, { ...answersNews, referenceAction: 'forward' }),
      'sales',
    ],
    [
      'also a hidden one, if it was closed early',
      draft(ALICE, {
        referenceAction: 'forward',
        undecided: { answered: { mailbox: 'alice-inbox', id: CAME_TO_HIDDEN } },
      }),
      'alice',
    ],
    ['a sender that was chosen here stays', draft(ALICE, { ...answersNews, undecided: {} }), 'alice'],
    [
      'an interim sender of this device doesn’t',
      draft(ALICE, { undecided: { answered: { mailbox: 'alice-inbox', id: 53 } } }),
      'news',
    ],
  ] satisfies [string, ComposerRouteParams, string][])('%s', async (_title, params, sender) => {
    // For example, `draft(ALICE, answersNews)` is stored with the main address, but message 53
    // came to news@, so the verdict is "alice?". With SALES the stored address isn't the main one,
    // which counts as the user's choice, and the result is "sales".
    expect(await find(params)).toBe(sender);
  });
});

test('an answer to a hidden, deactivated or deleted address asks, and says why', async () => {
  const { id, address } = store.getState().alias.hideMyMail[0]!;
  await switchOff('ad_alice_sales');
  await store.dispatch(aliasApi.endpoints.deleteAlias.initiate('ad_alice_news'));
  await readAddresses();
  const reasons = [id, 'ad_alice_sales', 'ad_alice_news'].map((addressId) => {
    // Judged without `findSender`, as the list has just been read. A verdict without a reason
    // would show up as `false`.
    const verdict = judge(getUndecided(answer(addressId)), {}, store.getState());
    return 'reason' in verdict && verdict.reason;
  });
  expect(reasons).toEqual([
    `This conversation uses your hidden address ${address}.`,
    `This conversation uses ${SALES}, which is deactivated.`,
    `${NEWS} is not one of your addresses any more.`,
  ]);
  // Forwarding doesn't answer anybody at the hidden address, so the main one is used without
  // asking.
  expect(await find(answer(id, 'forward'))).toBe('alice');
  // A draft keeps its stored address even if that is deactivated.
  expect(await find(draft(SALES))).toBe('sales');
});

test('what an earlier start knew doesn’t tell that an address is still deactivated', async () => {
  await switchOff('ad_alice_sales');
  await readAddresses();
  store.dispatch(aliasActions.clean());
  // Set only now, because the reading above must succeed for the device to remember the address as
  // deactivated.
  await service.dev('POST', '/rules', { path: '^/v1/addresses', status: 503 });
  expect(await find(answer('ad_alice_sales'))).toBe('alice…');
});

test('the addresses are read again only if one is missing, which counts as deleted only after an answer', async () => {
  const before = await countReadings();
  await find(answer('ad_alice_sales'));
  expect(await countReadings()).toBe(before);
  store.dispatch(aliasActions.clean());
  await service.dev('POST', '/rules', { path: '^/v1/addresses', status: 503 });
  expect(await find(answer('ad_gone'))).toBe('alice…');
  // An unknown sender of a draft stays the stored address, whereas an answer falls back to the
  // main one, as in the line above.
  expect(await find(draft('gone@vorlix.example'))).toBe('gone…');
});

test('Send waits for the request of the start, but not for another one after it', async () => {
  store.dispatch(aliasActions.clean());
  accountMemory.clear();
  const { id } = (await service.dev('POST', '/rules', { path: '^/v1/addresses', status: 503, hold: true }))
    .body;
  const before = await countReadings();
  const reading = readAddresses();
  // The request must have reached the service before the rule is deleted, or the rule wouldn't
  // hold it.
  await vi.waitFor(async () => expect(await countReadings()).toBe(before + 1));
  const found = find(answer('ad_alice_sales'));
  await service.dev('DELETE', `/rules/${id}`);
  await reading;
  await found;
  // Still one more than before: `find` joined the open request and sent none of its own after it.
  expect(await countReadings()).toBe(before + 1);
});

test('nothing is to be decided for a new letter', () => {
  expect(
    [{}, { mode: 'new', data: {} }, { mode: 'draft', data: {} }].map(
      (params) => judge(getUndecided(params as ComposerRouteParams), {}, store.getState()).is,
    ),
  ).toEqual(['decided', 'decided', 'decided']);
});
