/*
 * Runs changes to addresses, signatures, the auto-reply and blocked senders through one shared
 * table test against a local service. A row is put together from three parts: how its records are
 * read, shown in the store and held by the service; the request that the change sends; and the
 * change itself. `elsewhere` makes the same change from another device, so that both ways can be
 * compared. The `shown` and `held` of a row have to give the same shape, or equal records would
 * look different.
 */
import { vi } from 'vitest';

/**
 * Vitest runs a hoisted block before the static imports below, so the service has started when the
 * modules under test are loaded. For the same reason the helper is imported inside the block.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { getPublicKeyFromXpub } from '@/accounts/keys';
import type { ChangeEnd, KnownEnd } from '@/api/changes';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { runSensitiveAction } from '@/api/identity/gate';
import { testChanges } from '@/api/testing/changeTable';
import type { StoreAccess, StoreState } from '@/store/state';
import type { TestClient } from '../../service/testing/client';
import { aliasApi } from './aliases/aliasApi';
import { changeAlias, removeHiddenAddress } from './aliases/changeAlias';
import { type AddressWish, submitAliasCreation } from './aliases/creation/submitAliasCreation';
import { autoreplyApi } from './autoReply/autoreplyApi';
import { saveAutoReply, switchAutoReply } from './autoReply/saveAutoReply';
import { blacklistApi } from './blocked/blacklistApi';
import { blockSender, unblockSender } from './blocked/changeSender';
import { removeSignature, saveSignature } from './signatures/saveSignature';
import { signatureApi } from './signatures/signatureApi';
import { GARDEN_SIGNATURE, MAY_REPLY } from './testing/forms';
import type { AliasRecord, AutoreplySetting } from './types';

/** The request, and the same one from another device. */
const by = (method: string, path: string, body?: object) => ({
  method,
  path: `${path}$`,
  // Uses the plain path. The `path` above ends with `$`, so that as a pattern `/v1/addresses$`
  // doesn't also match `/v1/addresses/ad_alice_sales`. Without a `body`, as for DELETE, undefined
  // is passed on.
  elsewhere: (device: TestClient) => device.send(method, path, { body }),
});

const ADDRESSES = {
  read: ({ dispatch }: StoreAccess) =>
    dispatch(aliasApi.endpoints.getAliases.initiate(undefined, ASK_SERVICE)),
  shown: ({ alias }: StoreState) => alias.data.map(describeAddress),
  held: async (_state: unknown, device: TestClient) =>
    (await device.get('/v1/addresses')).body.results.map(describeAddress),
};
/**
 * Both sides are cut down to these four fields. A difference in any other field of an address goes
 * unnoticed here.
 */
const describeAddress = ({ id, name, note, active }: AliasRecord) => ({ id, name, note, active });

const SIGNATURES = {
  read: ({ dispatch }: StoreAccess) =>
    dispatch(signatureApi.endpoints.getSignatures.initiate(undefined, ASK_SERVICE)),
  shown: ({ signature }: StoreState) => signature.data,
  held: async (_state: unknown, device: TestClient) => (await device.get('/v1/signatures')).body.signatures,
};

const AUTO_REPLY = {
  read: ({ dispatch }: StoreAccess) =>
    dispatch(autoreplyApi.endpoints.getAutoreply.initiate(undefined, ASK_SERVICE)),
  shown: ({ settings }: StoreState) => describeReply(settings.autoreply),
  held: async (_state: unknown, device: TestClient) =>
    describeReply((await device.get('/v1/autoreplies')).body),
};
/**
 * Null stays null, so a store that has no auto-reply yet can be described, too. The end and the
 * subject aren't compared.
 */
const describeReply = (reply: AutoreplySetting | null) =>
  reply && [reply.enabled, reply.text, reply.start, reply.addresses];

const SENDERS = {
  read: ({ dispatch }: StoreAccess) =>
    dispatch(blacklistApi.endpoints.getSenders.initiate(undefined, ASK_SERVICE)),
  shown: ({ blacklist }: StoreState) => blacklist.data,
  held: async (_state: unknown, device: TestClient) =>
    (await device.get('/v1/blacklists/senders')).body.results,
};

/** Creates an address, and puts what the screen was told into the form of other changes. */
const create =
  (wish: AddressWish) =>
  ({ dispatch }: StoreAccess) =>
    new Promise<ChangeEnd>((resolve) => {
      const error = { status: 0 };
      // No dialog is needed in the test, because `solve` resolves to null at once.
      const run: Parameters<typeof submitAliasCreation>[2] = (request) =>
        runSensitiveAction(request, { solve: async () => null });
      // The callback reads `known`, so it must not run before `dispatch` has returned: until then
      // the constant has no value and reading it throws.
      const known: Promise<KnownEnd> = dispatch(
        submitAliasCreation('createAliasScreen', wish, run, () => resolve({ kind: 'unknown', error, known })),
      ).then(({ kind }) => {
        // `left` is passed on as it is. `created` becomes `done`, and any other kind becomes
        // `failed` with the status 0 from above.
        if (kind === 'left') return { kind };
        return kind === 'created' ? { kind: 'done' } : { kind: 'failed', error };
      });
      // A promise settles only once. If the callback was first, the result stays `unknown` and
      // this call does nothing; the final end is then found through `known`.
      void known.then(resolve);
    });
/**
 * A bare wish isn't enough here: the public key is derived from the account's xpub, and a ticket
 * goes along. Both uses of 12 must agree, or the address would be stored with a path that doesn't
 * lead to its key.
 */
const createElsewhere = (wish: AddressWish) => async (device: TestClient) => {
  const { xpub } = (await device.get('/v1/users/profile')).body;
  const key = { publicKey: getPublicKeyFromXpub(xpub, 12), derivePath: 12 };
  await device.post('/v1/addresses', { ...wish, ...key }, await device.ticket());
};
/**
 * `as const` keeps `addressType` a literal, which a plain string type would lose.
 */
const NEW_ALIAS = { name: 'Garden', username: 'alice.garden', addressType: 'regular-alias' } as const;
const NEW_HIDDEN = { name: 'Shop', username: 'shop-0123456789a', addressType: 'hidden-alias' } as const;

const SALES = { name: 'Shop', note: null, active: true };
const HIDDEN = 'ad_alice_shoppi-k3v9x2m4q';
const DEFAULT_SIGNATURE = { ...GARDEN_SIGNATURE, isDefault: true };
const REPLY = { ...MAY_REPLY, addresses: ['ad_alice'] };
const SENDER = { name: 'Ann', address: 'Ann@Shop.example' };

// The order within a row matters, because later keys win. In the two rows that create an address,
// `elsewhere` has to follow `by`, or the bare POST without a body would replace it.
testChanges(service, {
  'a new alias': {
    ...ADDRESSES,
    ...by('POST', '/v1/addresses'),
    change: create(NEW_ALIAS),
    elsewhere: createElsewhere(NEW_ALIAS),
  },
  'a new hide-my-email address': {
    ...ADDRESSES,
    ...by('POST', '/v1/addresses'),
    change: create(NEW_HIDDEN),
    elsewhere: createElsewhere(NEW_HIDDEN),
  },
  'an alias with another name': {
    ...ADDRESSES,
    ...by('PATCH', '/v1/addresses/ad_alice_sales', SALES),
    change: ({ dispatch }) => dispatch(changeAlias('ad_alice_sales', SALES)),
  },
  'an address that is switched off': {
    ...ADDRESSES,
    ...by('PATCH', `/v1/addresses/${HIDDEN}`, { active: false }),
    // Only `active` is passed, and the expected body has no name or note either.
    change: ({ dispatch }) => dispatch(changeAlias(HIDDEN, { active: false })),
  },
  'a deleted address': {
    ...ADDRESSES,
    ...by('DELETE', `/v1/addresses/${HIDDEN}`),
    change: ({ dispatch }) => dispatch(removeHiddenAddress(HIDDEN)),
  },
  'a new signature': {
    ...SIGNATURES,
    ...by('POST', '/v1/signatures', DEFAULT_SIGNATURE),
    // Without an id the signature is created by POST. With one, as in the next row, it is replaced
    // by PUT.
    change: ({ dispatch }) => dispatch(saveSignature(undefined, DEFAULT_SIGNATURE)),
  },
  'a changed signature': {
    ...SIGNATURES,
    ...by('PUT', '/v1/signatures/signature_1', GARDEN_SIGNATURE),
    change: ({ dispatch }) => dispatch(saveSignature('signature_1', GARDEN_SIGNATURE)),
  },
  'a deleted signature': {
    ...SIGNATURES,
    ...by('DELETE', '/v1/signatures/signature_1'),
    change: ({ dispatch }) => dispatch(removeSignature('signature_1')),
  },
  'an auto-reply': {
    ...AUTO_REPLY,
    ...by('PUT', '/v1/autoreplies', REPLY),
    change: ({ dispatch }) => dispatch(saveAutoReply(REPLY)),
  },
  'an auto-reply that is switched off': {
    ...AUTO_REPLY,
    ...by('PUT', '/v1/autoreplies', { ...REPLY, enabled: false }),
    // The expected body is the whole reply with `enabled` false, although the switch is given
    // nothing but a boolean. The text and addresses must therefore have been saved before.
    prepare: ({ dispatch }) => dispatch(saveAutoReply(REPLY)),
    change: ({ dispatch }) => dispatch(switchAutoReply(false)),
  },
  'a blocked sender': {
    ...SENDERS,
    ...by('PUT', '/v1/blacklists/senders', SENDER),
    change: ({ dispatch }) => dispatch(blockSender(SENDER)),
  },
  'a sender who is blocked no more': {
    ...SENDERS,
    ...by('DELETE', '/v1/blacklists/senders/blocked_1'),
    // The state is read when the change runs, not when the table is built, as the list is still
    // empty then. The first sender has to be `blocked_1`, which the path above names.
    change: ({ dispatch, getState }) => dispatch(unblockSender(getState().blacklist.data[0]!)),
  },
});
