/*
 * Fills a world with accounts, their mail and one workspace. `fillWorld` reads the clock once and
 * hands that time on, so message ages, plan dates and the invitation's expiry agree with each
 * other. An account is added before its folders are filled, because the messages are stored in the
 * user that `addUser` returns. The code only adds, so the world has to be empty at the start.
 */
import { seal, sha256Hex } from '../keys';
import { addUser } from '../world/newUser';
import type { Membership, User } from '../world/types';
import type { World } from '../world/world';
import { ADAM, ALICE, BOB, CAROL, ESCROW, MIA, NOAH, OLIVIA, type SeedAccount } from './accounts';
import { fillInbox } from './alice/inbox';
import { fillOtherFolders } from './alice/otherFolders';
import { fillAliceSettings } from './alice/settings';
import { DAY, HOUR, person, type SeedMessage, storeSeedMessage } from './seedMessage';
import { systemMessage } from './systemMessages';

export interface SeedOptions {
  /** Gives the workspace its escrow key and a copy of every member's phrase. */
  escrow?: boolean;
}

const GIB = 1024 ** 3;
const INVITATION_MS = 7 * DAY;

/**
 * The ids must match the workspace and its active domain in `addWorkspace`. Each call gives a new
 * object, because `escrowCopy` is later set on a single member.
 */
function newMembership(role: Membership['role']): Membership {
  return {
    workspaceId: 'ws_1',
    domainId: 'dom_1',
    role,
    contactAddress: null,
    needChangePassword: false,
    signInLocked: false,
    deleted: false,
    purgeAt: null,
    forwardToAddressId: null,
    escrowCopy: null,
  };
}

/**
 * An account without a role gets no membership and so stays outside the workspace.
 */
function addAccount(world: World, account: SeedAccount): User {
  const { name, address, password, xpub, publicKey, encryptedSeedPhrase, role } = account;
  return addUser(world, {
    name,
    address,
    xpub,
    publicKey,
    passwordHash: sha256Hex(password),
    encryptedSeedPhrase,
    membership: role ? newMembership(role) : null,
  });
}

/** The first message is the newest. */
function fillPlainInbox(world: World, user: User, now: number, messages: SeedMessage[]): void {
  // Ids fall and ages rise along the list. Three messages get the ids 3, 2 and 1 and are 2, 11 and
  // 20 hours old, so the highest id is also the newest. The user's first folder must already
  // exist.
  messages.forEach((message, index) => {
    const place = {
      folder: user.folders[0]!.id,
      id: messages.length - index,
      storedAt: now - (2 + index * 9) * HOUR,
    };
    // `seen` comes after the spread and so overrides the message's own value: only the newest
    // message is unread.
    storeSeedMessage(world, user, place, { ...message, seen: index > 0 });
  });
}

/**
 * Counts the weeks down, so the newest comes first as `fillPlainInbox` expects: a count of 3 gives
 * the weeks 3, 2 and 1.
 */
function newsFrom(name: string, address: string, count: number): SeedMessage[] {
  return Array.from({ length: count }, (_, index) => ({
    from: person(name, address),
    subject: `News of week ${count - index}`,
    lines: ['A calm week: nothing broke, and two things became better.'],
  }));
}

function addWorkspace(world: World, now: number, { escrow }: SeedOptions): void {
  const inDays = (days: number) => new Date(now + days * DAY).toISOString();
  world.workspaces.push({
    id: 'ws_1',
    ownerId: 'u_olivia',
    deletionScheduledAt: null,
    destroyingAt: null,
    escrow: escrow ? ESCROW : null,
    domains: [
      {
        id: 'dom_1',
        title: 'acme.example',
        status: 'active',
        validUntil: inDays(200),
        acquisitionType: 'purchased',
      },
      { id: 'dom_2', title: 'acme-lab.example', status: 'pending', acquisitionType: 'connected' },
    ],
    plan: {
      title: 'business',
      status: 'paid',
      nextPaymentAt: inDays(20),
      storagePerUser: 5 * GIB,
      seatsPaid: 10,
      seatsLimit: 25,
    },
  });

  const organisation = { organization: 'Acme', domain: 'acme.example' };
  // All three members share these objects. That works because `fillPlainInbox` copies a message
  // before it sets `seen`.
  const plain = newsFrom('Office Supply', 'news@officesupply.example', 3);
  const members: [SeedAccount, storageGib: number, SeedMessage[]][] = [
    [
      OLIVIA,
      1.2,
      [
        systemMessage('owner-welcome', { ...organisation, name: OLIVIA.name }),
        systemMessage('owner-ecosystem', { ...organisation, name: OLIVIA.name }),
        ...plain,
      ],
    ],
    [ADAM, 4.7, plain],
    [MIA, 0.3, [systemMessage('member-ecosystem', { ...organisation, name: MIA.name }), ...plain]],
  ];
  for (const [account, storageGib, messages] of members) {
    const user = addAccount(world, account);
    // Fractions of a GiB seldom give whole bytes: 4.7 GiB is 5,046,586,572.8 and is rounded to
    // 5,046,586,573.
    user.otherStorage = Math.round(storageGib * GIB);
    // The phrase is sealed with the escrow's public key. The accounts in this list need a role,
    // since without one there is no membership to hold the copy.
    if (escrow) {
      user.membership!.escrowCopy = {
        publicKey: ESCROW.publicKey,
        sealed: seal(account.phrase, ESCROW.publicKey),
      };
    }
    fillPlainInbox(world, user, now, messages);
  }

  // This member has only a one-time password, which must be changed, and no keys or seed phrase.
  // With nothing to seal, he is added outside the loop and gets no escrow copy.
  const noah = addUser(world, {
    name: NOAH.name,
    address: NOAH.address,
    passwordHash: sha256Hex(NOAH.oneTimePassword),
    membership: { ...newMembership('member'), needChangePassword: true },
  });
  // The invitation leads to the user by id, so the account has to be added first.
  world.invitations.set(NOAH.invitation, { userId: noah.id, expiresAt: now + INVITATION_MS });
}

export function fillWorld(world: World, options: SeedOptions = {}): void {
  const now = Date.now();
  const alice = addAccount(world, ALICE);
  const bob = addAccount(world, BOB);
  const carol = addAccount(world, CAROL);

  fillAliceSettings(world, alice, now);
  fillInbox(world, alice, now);
  fillOtherFolders(world, alice, now);

  // The new folders go behind the existing ones, so `folders[0]` is still the right target for the
  // messages below. Two digits make the order by name equal the order by number.
  for (let number = 1; number <= 20; number += 1) {
    const label = String(number).padStart(2, '0');
    bob.folders.push({ id: `bob-project-${label}`, name: `Project ${label}` });
  }
  fillPlainInbox(world, bob, now, newsFrom('Harbour Times', 'news@harbourtimes.example', 20));

  carol.secondFactor.required = true;
  carol.secondFactor.totp = 'JBSWY3DPEHPK3PXP';
  carol.secondFactor.backupCodes = ['1111-2222', '3333-4444'];
  carol.recoveryEmail.address = 'carol.reyes@backup.example';
  fillPlainInbox(world, carol, now, newsFrom('Meadow Post', 'news@meadowpost.example', 8));

  addWorkspace(world, now, options);
}
