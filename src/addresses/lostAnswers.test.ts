/*
 * Checks how changes end when answers get lost or another device has been at the same records.
 * Before each test the service is reset, and a new store signs in as alice and reads addresses,
 * signatures and blocked senders. The auto-reply isn't read, so tests that need it in the store
 * save or switch it first. Rules make the service fail or wait, and a second signed-in client
 * plays the other device.
 */
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import type { ChangeEnd } from '@/api/changes';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { createTestStore } from '@/api/testing/createTestStore';
import type { StoreAccess } from '@/store/state';
import { ACCOUNTS } from '../../service/testing/client';
import { aliasApi } from './aliases/aliasApi';
import { aliasActions } from './aliases/aliasSlice';
import { changeAlias, removeHiddenAddress } from './aliases/changeAlias';
import { autoreplyApi } from './autoReply/autoreplyApi';
import { PERIOD_OVER, saveAutoReply, switchAutoReply } from './autoReply/saveAutoReply';
import { blacklistApi } from './blocked/blacklistApi';
import { blockSender, unblockSender } from './blocked/changeSender';
import { removeSignature, saveSignature } from './signatures/saveSignature';
import { signatureApi } from './signatures/signatureApi';
import { GARDEN_SIGNATURE, MAY_REPLY } from './testing/forms';

let store: StoreAccess;
/**
 * `more` comes last, so a rule can replace the path with a narrower one.
 */
const rule = (more: object) => service.dev('POST', '/rules', { path: '^/v1/', ...more });

beforeEach(async () => {
  await service.reset();
  // Failures are expected here, so their messages are kept out of the test output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
  store = createTestStore() as unknown as StoreAccess;
  store.dispatch(userActions.clean());
  const { password } = ACCOUNTS.alice;
  store.dispatch(
    userActions.registerAuthSession({ userId: 'u_alice', password, accessToken: 'legacy-u_alice' }),
  );
  // Has to follow the sign-in, since these requests are made for the account.
  await store.dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ASK_SERVICE));
  await store.dispatch(signatureApi.endpoints.getSignatures.initiate(undefined, ASK_SERVICE));
  await store.dispatch(blacklistApi.endpoints.getSenders.initiate(undefined, ASK_SERVICE));
});
afterAll(async () => {
  vi.restoreAllMocks();
  await service.close();
});

/**
 * These read the state at the time of the call. The store is replaced before each test, so an id
 * must not be taken while the table below is built.
 */
const getSignatureId = () => store.getState().signature.data[0]!.id;
const getBlocked = () => store.getState().blacklist.data[0]!;
const getHiddenId = () => store.getState().alias.hideMyMail[0]!.id;

/**
 * The method is listed so that a rule can hit just the request that makes the change, and not the
 * reads around it.
 */
const changes: [string, string, () => Promise<ChangeEnd>][] = [
  [
    'a changed alias',
    'PATCH',
    () => store.dispatch(changeAlias('ad_alice_sales', { name: 'Shop', note: null, active: false })),
  ],
  ['a deleted address', 'DELETE', () => store.dispatch(removeHiddenAddress(getHiddenId()))],
  ['a new signature', 'POST', () => store.dispatch(saveSignature(undefined, GARDEN_SIGNATURE))],
  ['a changed signature', 'PUT', () => store.dispatch(saveSignature(getSignatureId(), GARDEN_SIGNATURE))],
  ['a deleted signature', 'DELETE', () => store.dispatch(removeSignature(getSignatureId()))],
  ['an auto-reply', 'PUT', () => store.dispatch(saveAutoReply(MAY_REPLY))],
  [
    'a blocked sender',
    'PUT',
    () => store.dispatch(blockSender({ name: 'Ann', address: 'Ann@Offers.example' })),
  ],
  ['a sender who is blocked no more', 'DELETE', () => store.dispatch(unblockSender(getBlocked()))],
];

describe.each(changes)('%s', (_name, method, change) => {
  const losses = [{ drop: true }, { status: 503 }];

  test.each(losses)('succeeds if only the answer is lost: %j', async (loss) => {
    // With `after` the service carries out the request and only then drops the connection or
    // answers 503. The change has happened, so `done` is the true end. `times: 1` lets later
    // requests through.
    await rule({ method, after: true, times: 1, ...loss });
    expect((await change()).kind).toBe('done');
  });

  test.each(losses)('fails if the request never arrives: %j', async (loss) => {
    // Without `after` the loss comes first and nothing is changed on the service.
    await rule({ method, times: 1, ...loss });
    expect((await change()).kind).toBe('failed');
  });
});

test('deleting succeeds if another device has deleted the record already', async () => {
  const other = await service.signedIn('alice');
  const [signatureId, hiddenId] = [getSignatureId(), getHiddenId()];
  await other.send('DELETE', `/v1/signatures/${signatureId}`, {});
  await other.send('DELETE', `/v1/addresses/${hiddenId}`, {});
  // The store still lists both records, but they are gone from the service. What the user wanted
  // is reached, so this counts as done.
  expect((await store.dispatch(removeSignature(signatureId))).kind).toBe('done');
  expect((await store.dispatch(removeHiddenAddress(hiddenId))).kind).toBe('done');
});

test('unblocking a sender also counts if another device has blocked the sender anew', async () => {
  const { id, address, name } = getBlocked();
  const other = await service.signedIn('alice');
  await other.send('DELETE', `/v1/blacklists/senders/${id}`);
  await other.send('PUT', '/v1/blacklists/senders', { body: { address, name } });
  // The id dates from before the sender was blocked anew. The empty list below shows that the
  // newer entry has been removed, too.
  expect((await store.dispatch(unblockSender({ id, address }))).kind).toBe('done');
  expect((await other.get('/v1/blacklists/senders')).body.results).toEqual([]);
});

test('a signature that another device deletes while it is edited here is created anew', async () => {
  const id = getSignatureId();
  await (await service.signedIn('alice')).send('DELETE', `/v1/signatures/${id}`, {});
  expect((await store.dispatch(saveSignature(id, GARDEN_SIGNATURE))).kind).toBe('done');
  // The new record is the last of the list. Its id isn't compared.
  expect(store.getState().signature.data.at(-1)).toMatchObject(GARDEN_SIGNATURE);
});

test('of two quick taps on the auto-reply switch the last one wins', async () => {
  // The first PUT takes 200 ms longer. If the second didn't wait for it, `true` could arrive last
  // and win.
  await rule({ method: 'PUT', times: 1, delayMs: 200 });
  // Both are dispatched without waiting in between, as with two quick taps.
  const outcomes = [true, false].map((enabled) => store.dispatch(switchAutoReply(enabled)));
  expect((await Promise.all(outcomes)).map(({ kind }) => kind)).toEqual(['done', 'done']);
  const { data } = await store.dispatch(autoreplyApi.endpoints.getAutoreply.initiate(undefined, ASK_SERVICE));
  // Asks the service again, so that its value and the one in the store are both checked.
  expect([data?.enabled, store.getState().settings.autoreply?.enabled]).toEqual([false, false]);
});

test('switching the auto-reply keeps the text that another device has written since', async () => {
  await store.dispatch(saveAutoReply(MAY_REPLY));
  // The store doesn't know this text. Switching must fetch it first, because the PUT replaces the
  // whole reply.
  const written = { ...MAY_REPLY, text: 'Back in June.', html: '<p>Back in June.</p>' };
  await (await service.signedIn('alice')).send('PUT', '/v1/autoreplies', { body: written });
  expect((await store.dispatch(switchAutoReply(false))).kind).toBe('done');
  expect(store.getState().settings.autoreply).toMatchObject({ ...written, enabled: false });
});

test('saving a form keeps what another device has changed of the other fields since it was opened', async () => {
  await store.dispatch(saveAutoReply(MAY_REPLY));
  const tablet = await service.signedIn('alice');
  // Taken before the tablet writes. They serve below as the state in which the forms were opened.
  const [signature, alias] = [store.getState().signature.data[0]!, store.getState().alias.data[1]!];
  // Takes the addresses as they were saved, so that the form differs from its opened state in the
  // subject alone.
  const reply = { ...MAY_REPLY, addresses: store.getState().settings.autoreply!.addresses };
  const content = '<p>From the tablet</p>';
  await tablet.send('PUT', `/v1/signatures/${signature.id}`, { body: { ...GARDEN_SIGNATURE, content } });
  const paused = { name: alias.name, note: 'For the shop', active: false };
  await tablet.send('PATCH', `/v1/addresses/${alias.id}`, { body: paused });
  await tablet.send('PUT', '/v1/autoreplies', {
    body: { ...reply, enabled: false, end: '2027-06-01T10:00:00.000Z' },
  });

  // The form holds only what can be edited, without the id and the dates.
  const { id: _id, created: _created, updated: _updated, ...shown } = signature;
  // The last argument is the opened state. For the alias only the name differs from it, so “Shop”
  // is kept, while the note “For the shop” and `active: false` come from the tablet.
  const ends = await Promise.all([
    store.dispatch(saveSignature(signature.id, { ...shown, name: 'Office' }, signature)),
    store.dispatch(changeAlias(alias.id, { name: 'Shop', note: null, active: true }, alias)),
    store.dispatch(saveAutoReply({ ...reply, subject: 'On leave' }, reply)),
  ]);
  expect(ends.map(({ kind }) => kind)).toEqual(['done', 'done', 'done']);
  expect((await tablet.get('/v1/signatures')).body.signatures[0]).toMatchObject({ name: 'Office', content });
  expect((await tablet.get('/v1/addresses')).body.results[1]).toMatchObject({ ...paused, name: 'Shop' });
  expect((await tablet.get('/v1/autoreplies')).body).toMatchObject({
    enabled: false,
    subject: 'On leave',
    text: reply.text,
    end: '2027-06-01T10:00:00.000Z',
  });
});

test('an alias that another device has deleted leaves the list and the filter when its change is refused', async () => {
  // The filter is set to the alias that is about to disappear, so that the last check has
  // something to clear.
  store.dispatch(aliasActions.setSelected(store.getState().alias.data[1]!));
  await (await service.signedIn('alice')).send('DELETE', '/v1/addresses/ad_alice_sales', {});
  expect((await store.dispatch(changeAlias('ad_alice_sales', { active: false }))).kind).toBe('failed');
  expect(store.getState().alias.data.map(({ id }) => id)).not.toContain('ad_alice_sales');
  expect(store.getState().alias.selected).toBeNull();
});

test('an auto-reply saved before the addresses are loaded is sent from all but the hidden ones', async () => {
  // Empties the address list that was loaded before the test, so saving has to fetch it.
  store.dispatch(aliasActions.clean());
  expect((await store.dispatch(saveAutoReply(MAY_REPLY))).kind).toBe('done');
  const { addresses } = store.getState().settings.autoreply!;
  expect([...addresses].sort()).toEqual(['ad_alice', 'ad_alice_news', 'ad_alice_sales']);

  store.dispatch(aliasActions.clean());
  // Has no `times`, so the addresses can't be read for the rest of the test.
  await rule({ path: '^/v1/addresses', status: 503 });
  expect((await store.dispatch(saveAutoReply(MAY_REPLY))).kind).toBe('failed');
  // The one PUT is that of the first save. The second ended before it sent a reply, as it couldn't
  // tell which addresses to use.
  expect((await service.log()).filter((line) => line === 'PUT /v1/autoreplies')).toHaveLength(1);
});

test('an auto-reply whose last day has passed by now is not switched on', async () => {
  const tablet = await service.signedIn('alice');
  const end = '2020-05-01T10:00:00.000Z';
  // This device hasn't read the auto-reply, so it can learn of the past end only by asking the
  // service.
  await tablet.send('PUT', '/v1/autoreplies', { body: { ...MAY_REPLY, enabled: false, end } });
  expect(await store.dispatch(switchAutoReply(true))).toMatchObject({
    kind: 'failed',
    error: { data: { error: PERIOD_OVER } },
  });
  expect((await tablet.get('/v1/autoreplies')).body.enabled).toBe(false);
});

test('signatures and auto-replies are saved without addresses that another device has deleted', async () => {
  const addresses = ['ad_alice_sales', 'ad_alice_news'];
  await store.dispatch(saveAutoReply({ ...MAY_REPLY, addresses }));
  const tablet = await service.signedIn('alice');
  for (const id of addresses) await tablet.send('DELETE', `/v1/addresses/${id}`, {});
  // Both chosen addresses are gone. The reply then ends up with `ad_alice` rather than with an
  // empty list.
  expect((await store.dispatch(switchAutoReply(false))).kind).toBe('done');
  expect((await tablet.get('/v1/autoreplies')).body).toMatchObject({
    enabled: false,
    addresses: ['ad_alice'],
  });

  // Here one of two is gone, and the other one stays.
  const signature = { ...GARDEN_SIGNATURE, aliases: ['ad_alice', 'ad_alice_news'] };
  const id = getSignatureId();
  expect((await store.dispatch(saveSignature(id, signature))).kind).toBe('done');
  expect((await tablet.get('/v1/signatures')).body.signatures[0]).toMatchObject({
    id,
    aliases: ['ad_alice'],
  });
});
