/*
 * Gives the account its aliases, folders, signatures, a blocked sender and two more sessions. The
 * user is changed in place, while sessions and taken addresses go into the world. Ids made here
 * are used by name elsewhere: seed mails point to the aliases, and other folders are filled by
 * their id.
 */
import type { Address, Session, User } from '../../world/types';
import { newToken, nextId, type World } from '../../world/world';
import { ALICE_ALIAS_KEYS } from '../accounts';
import { DAY, HOUR } from '../seedMessage';

function alias(name: string, derivePath: 7 | 8 | 9, facts: Partial<Address> = {}): Address {
  // The facts come last and so win over the defaults, as with the name and type of the hidden
  // alias. The path also picks the public key, so each alias needs a path of its own.
  return {
    id: `ad_alice_${name}`,
    address: `${name}@vorlix.example`,
    name: 'Alice Hart',
    note: null,
    main: false,
    active: true,
    addressType: 'regular-alias',
    derivePath,
    publicKey: ALICE_ALIAS_KEYS[derivePath],
    ...facts,
  };
}

function otherSession(
  world: World,
  facts: Pick<Session, 'userAgent' | 'parsedDevice' | 'mobileInfo' | 'location' | 'lastActivity'>,
): void {
  // One new id serves as both session and device, so the two sessions count as different devices.
  const id = nextId(world, 'session');
  const cookie = newToken();
  world.sessions.set(id, {
    id,
    userId: 'u_alice',
    deviceId: id,
    cookie,
    state: 'valid',
    cookieOrder: 0,
    ...facts,
  });
}

export function fillAliceSettings(world: World, alice: User, now: number): void {
  const date = (ago: number) => new Date(now - ago).toISOString();
  alice.plus = true;
  alice.addresses.push(
    alias('sales', 7),
    alias('news', 8),
    alias('shoppi-k3v9x2m4q', 9, { name: 'Shopping', addressType: 'hidden-alias' }),
  );
  // Covers the whole list, including addresses the user had before the three aliases were added.
  for (const { address } of alice.addresses) world.takenAddresses.add(address);

  for (const name of ['Receipts', 'Travel', 'Later']) {
    // "Receipts" becomes alice-receipts, the id under which fillOtherFolders stores. A renamed
    // folder would leave those messages without it.
    alice.folders.push({ id: `alice-${name.toLowerCase()}`, name });
  }

  const written = { created: date(90 * DAY), updated: date(30 * DAY) };
  // The second signature belongs to the news alias by its id; the first names no alias and is the
  // default.
  alice.signatures.push(
    {
      id: nextId(world, 'signature'),
      name: 'Work',
      content: '<p>Best regards,<br>Alice</p>',
      aliases: [],
      isDefault: true,
      appendVorlixSignature: false,
      ...written,
    },
    {
      id: nextId(world, 'signature'),
      name: 'Private',
      content: '<p>Alice</p>',
      aliases: ['ad_alice_news'],
      isDefault: false,
      appendVorlixSignature: true,
      ...written,
    },
  );
  alice.blockedSenders.push({
    id: nextId(world, 'blocked'),
    address: 'spam@offers.example',
    name: null,
    created: date(60 * DAY),
  });

  otherSession(world, {
    userAgent:
      'Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/131.0.0.0 Safari/537.36',
    parsedDevice: 'Chrome on Linux',
    mobileInfo: null,
    location: { city: 'Oslo', capital: 'Oslo', country: 'Norway' },
    lastActivity: date(5 * HOUR),
  });
  otherSession(world, {
    userAgent: 'okhttp/4.12.0',
    parsedDevice: 'Tab 9',
    mobileInfo: {
      app: 'vorlixmail-mobile',
      appVersion: '1.0.0',
      device: 'Tab 9',
      platform: 'android',
      osVersion: 'Android 14',
    },
    location: { city: 'Berlin', capital: 'Berlin', country: 'Germany' },
    lastActivity: date(3 * DAY),
  });
}
