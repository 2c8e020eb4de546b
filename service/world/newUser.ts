/*
 * Builds a complete account with default settings, its main address and its system folders, and
 * enters it in the world. The ids of the user, address and folders share one slug taken from the
 * local part. Nothing here checks whether the address is free, so callers must do that first.
 */
import { SYSTEM_FOLDERS } from '../mail/store';
import type { Address, User } from './types';
import type { World } from './world';

interface NewUser {
  name: string;
  address: string;
  passwordHash: string;
  encryptedSeedPhrase?: string;
  xpub?: string;
  publicKey?: string;
  membership?: User['membership'];
}

/**
 * Needs an entry for each name in `SYSTEM_FOLDERS`, otherwise that folder's id would end in
 * 'undefined'.
 */
const FOLDER_IDS = new Map([
  ['INBOX', 'inbox'],
  ['Sent Mail', 'sent'],
  ['Drafts', 'drafts'],
  ['Junk', 'junk'],
  ['Trash', 'trash'],
]);

/**
 * Local parts can repeat across domains. If `u_ann` exists, the next one becomes `u_ann_2`, then
 * `u_ann_3`.
 */
function freeUserId(world: World, localPart: string): string {
  let id = `u_${localPart}`;
  for (let count = 2; world.users.has(id); count += 1) id = `u_${localPart}_${count}`;
  return id;
}

export function addUser(
  world: World,
  { name, address, passwordHash, membership = null, ...keys }: NewUser,
): User {
  const localPart = address.slice(0, address.lastIndexOf('@'));
  const id = freeUserId(world, localPart);
  // Cuts off 'u_', so `u_ann_2` leads to the address id `ad_ann_2` and the folder id
  // `ann_2-inbox`. Unique user ids thus keep these ids apart.
  const slug = id.slice(2);
  const main: Address = {
    id: `ad_${slug}`,
    address,
    name,
    note: null,
    main: true,
    active: true,
    addressType: 'regular-alias',
    derivePath: 0,
    publicKey: keys.publicKey ?? '',
  };
  const user: User = {
    id,
    name,
    username: membership ? address : localPart,
    passwordHash,
    encryptedSeedPhrase: keys.encryptedSeedPhrase ?? '',
    xpub: keys.xpub ?? '',
    plus: false,
    preferences: {
      timezone: '',
      timezoneAuto: true,
      timeFormat: '24h',
      mailboxPositions: [],
      authenticatorApp: '',
      securityHelperEnabled: true,
      signaturesEnabled: true,
    },
    membership,
    folders: SYSTEM_FOLDERS.map((folder) => ({ id: `${slug}-${FOLDER_IDS.get(folder)}`, name: folder })),
    messages: new Map(),
    nextMessageId: 1001,
    addresses: [main],
    lostAliasSlots: 0,
    signatures: [],
    autoReply: null,
    autoReplied: new Set(),
    blockedSenders: [],
    secondFactor: { required: false, totp: null, unconfirmedTotp: null, backupCodes: [], securityKeys: [] },
    recoveryEmail: { address: null, pending: null },
    devices: new Map(),
    signInTrouble: { wrongPasswords: 0, wrongFactors: 0, blockedUntil: 0 },
    hiddenAddressLimit: null,
    otherStorage: 0,
  };
  world.users.set(id, user);
  // `expectFreeName()` reads this set, so the address is refused for later accounts.
  world.takenAddresses.add(address);
  return user;
}
