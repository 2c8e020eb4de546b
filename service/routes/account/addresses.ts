/*
 * Manages the addresses of an account: listing, creating, changing and deleting aliases, and
 * looking up public keys. Creation passes through checks for a free name, a matching key and a
 * free slot before anything is stored. Changes and deletions go through getAlias, which keeps them
 * away from the main address. Regular and hidden aliases are limited in different ways, and only
 * regular ones use up their slot for good.
 */
import type { App } from '../../http/app';
import { notFound, refuse, refuseFields } from '../../http/refusal';
import {
  bool,
  expectNoBody,
  int,
  nullable,
  oneOf,
  optional,
  publicKey,
  readBody,
  text,
} from '../../http/schema';
import { childPublicKey } from '../../keys';
import { type IdentityGate, SITE_KEYS } from '../../world/identity';
import { expectFreeName } from '../../world/names';
import { signedIn } from '../../world/sessions';
import type { Address, User } from '../../world/types';
import { findRecipient, mainAddress } from '../../world/users';
import type { World } from '../../world/world';

const ALIAS_SLOTS = 15;

/**
 * Takes the public key out of the record; clients fetch it by address through the public-key
 * route.
 */
function toAddress(address: Address) {
  const { publicKey: _, ...record } = address;
  return { ...record, subscription: null };
}

function ofType(user: User, type: Address['addressType']): Address[] {
  return user.addresses.filter((address) => address.addressType === type);
}

/** Null: no limit. */
function hiddenLimit(user: User): number | null {
  // A limit set on the user goes before the general rules. The comparison is with null so that a
  // limit of 0 also holds.
  if (user.hiddenAddressLimit !== null) return user.hiddenAddressLimit;
  if (user.membership) return null;
  return user.plus ? 10 : 2;
}

/**
 * Searches the user's own addresses only, so an id from another account is answered as not found.
 */
function getAlias(user: User, id: string): Address {
  const address = user.addresses.find((candidate) => candidate.id === id) ?? notFound('Address not found');
  if (address.main) refuse(403, 'The main address cannot be changed');
  return address;
}

function expectFreeSlot(user: User, type: 'regular-alias' | 'hidden-alias'): void {
  if (type === 'regular-alias') {
    // Slots of deleted aliases still count: with 12 aliases and 3 deleted ones the sum is 15, and
    // the next is refused.
    if (ofType(user, type).length + user.lostAliasSlots >= ALIAS_SLOTS) refuse(403, 'Alias limit reached');
    return;
  }
  const limit = hiddenLimit(user);
  // Hidden addresses count only while they exist, so deleting one makes room for another.
  if (limit !== null && ofType(user, type).length >= limit) refuse(403, 'Hidden address limit reached');
}

export function addAddressRoutes(app: App, world: World, gate: IdentityGate): void {
  app.get('/v1/addresses', (c) => {
    const { user } = signedIn(c, world);
    return c.json({ results: user.addresses.map(toAddress) });
  });

  app.post('/v1/addresses', async (c) => {
    const { user } = signedIn(c, world);
    gate.admit(c, { siteKey: SITE_KEYS.addresses });
    const body = await readBody(c, {
      name: text,
      username: text,
      publicKey,
      derivePath: int,
      addressType: oneOf('regular-alias', 'hidden-alias'),
    });
    // An alias always shares the domain of the main address; the client cannot choose one.
    const domain = mainAddress(user).address.split('@')[1]!;
    const regularKind = user.membership ? 'workspace' : 'personal';
    const kind = body.addressType === 'hidden-alias' ? 'hidden' : regularKind;
    expectFreeName(world, body.username, domain, kind);
    // The key is derived again from the stored xpub, so an address cannot be given a key from
    // outside the account.
    if (childPublicKey(user.xpub, body.derivePath) !== body.publicKey) refuse(400, 'Invalid public key');
    expectFreeSlot(user, body.addressType);
    // The username is taken out because it lives on only inside the id and the address; the other
    // fields are stored as sent.
    const { username, ...facts } = body;
    const address: Address = {
      ...facts,
      id: `${mainAddress(user).id}_${username}`,
      address: `${username}@${domain}`,
      note: null,
      main: false,
      active: true,
    };
    user.addresses.push(address);
    // Kept apart from the user's own list. Deleting the alias does not remove this entry.
    world.takenAddresses.add(address.address);
    return c.json({ success: true, id: address.id });
  });

  app.get('/v1/addresses/hidden/limit', (c) => {
    const { user } = signedIn(c, world);
    return c.json({
      results: { numberOfHiddenAddresses: ofType(user, 'hidden-alias').length, limit: hiddenLimit(user) },
    });
  });

  app.get('/v1/addresses/public-key', (c) => {
    signedIn(c, world);
    // Clients may send a plus unencoded, and a query reads that as a blank.
    const address = (c.req.query('address') ?? '').replaceAll(' ', '+');
    const found = findRecipient(world, address);
    // An address that exists but has no public key is answered like an unknown one.
    if (!found?.address.publicKey) notFound('Address not found');
    return c.json({ publicKey: found.address.publicKey });
  });

  app.patch('/v1/addresses/:id', async (c) => {
    const { user } = signedIn(c, world);
    const address = getAlias(user, c.req.param('id'));
    const body = await readBody(c, {
      active: bool,
      name: optional(text),
      note: optional(nullable(text)),
    });
    // Null is a value for note, so a client clears it by sending null together with a name.
    // Sending active alone is fine; name without note is refused.
    if ((body.name === undefined) !== (body.note === undefined)) refuseFields(['name and note go together']);
    Object.assign(address, body);
    return c.json({ success: true });
  });

  app.delete('/v1/addresses/:id', async (c) => {
    const { user } = signedIn(c, world);
    const address = getAlias(user, c.req.param('id'));
    await expectNoBody(c);
    user.addresses = user.addresses.filter((other) => other !== address);
    // Records the lost slot that expectFreeSlot adds to the count.
    if (address.addressType === 'regular-alias') user.lostAliasSlots += 1;
    // Signatures refer to aliases by id, so the deleted id has to go from each of them or it would
    // point to nothing.
    for (const signature of user.signatures) {
      signature.aliases = signature.aliases.filter((id) => id !== address.id);
    }
    return c.json({ success: true });
  });

  app.get('/v1/domains/:id/address-availability', (c) => {
    signedIn(c, world);
    const domains = world.workspaces.flatMap((workspace) => workspace.domains);
    const domain = domains.find((candidate) => candidate.id === c.req.param('id')) ?? notFound();
    // Gives this route its own sentence and code for a used name; the create route passes none.
    const taken = { sentence: 'Address already exists', code: 'AlreadyExists' };
    expectFreeName(world, c.req.query('username') ?? '', domain.title, 'workspace', taken);
    return c.json({ success: true });
  });
}
