/*
 * Lets tests change stored records through one route, which takes a `kind`, an `id` and the fields
 * to `set`. The kind picks a function from a table; that function finds the record, reads `set`
 * against the shape for its kind and writes to the live object. Fields that are left out keep
 * their values. Changes to users, members, workspaces, domains and subscriptions also send an
 * event, so that connected clients can follow.
 */
import type { App } from '../../http/app';
import { notFound, refuseFields } from '../../http/refusal';
import {
  anything,
  bool,
  filledText,
  int,
  iso,
  list,
  nullable,
  oneOf,
  optional,
  type Read,
  readBody,
  readRecord,
  record,
  type Shape,
  text,
} from '../../http/schema';
import { getMessage, setFlags } from '../../mail/store';
import { PREFERENCES } from '../../world/preferences';
import type { User, Workspace } from '../../world/types';
import { mainAddress } from '../../world/users';
import { tellAdministrators, workspaceOf } from '../../world/workspaces';
import type { World } from '../../world/world';

/**
 * In `optional(nullable(...))` the two cases differ: a missing field changes nothing, while null
 * is stored as the new value.
 */
const USER = {
  ...PREFERENCES,
  name: optional(filledText),
  plus: optional(bool),
  usedStorage: optional(int),
  hiddenAddressLimit: optional(nullable(int)),
} satisfies Shape;

/**
 * These fields belong to different places: the user, the membership and the second factor.
 * `changeMember` sorts them out.
 */
const MEMBER = {
  fullName: optional(filledText),
  domainRole: optional(oneOf('owner', 'admin', 'member')),
  contactAddress: optional(nullable(text)),
  usedStorage: optional(int),
  signInLocked: optional(bool),
  needChangePassword: optional(bool),
  deleted: optional(bool),
  purgeAt: optional(nullable(iso)),
  totp: optional(nullable(filledText)),
  webauthnKeys: optional(
    list(
      record({
        id: filledText,
        name: text,
        transports: list(text),
        createdAt: iso,
        lastUsedAt: optional(iso),
      }),
    ),
  ),
} satisfies Shape;

const DOMAIN = {
  title: optional(filledText),
  status: optional(oneOf('pending', 'ownership_verified', 'active', 'suspended', 'expired')),
  validUntil: optional(iso),
  acquisitionType: optional(oneOf('purchased', 'connected')),
} satisfies Shape;

const WORKSPACE = {
  deletionScheduledAt: optional(nullable(iso)),
  destroyingAt: optional(nullable(iso)),
} satisfies Shape;

/**
 * These fields are copied to the plan under the same names, so a field added here must be named as
 * it is there.
 */
const SUBSCRIPTION = {
  title: optional(filledText),
  status: optional(oneOf('paid', 'no_payment_required', 'unpaid', 'canceled', 'refunded')),
  message: optional(oneOf('payment_declined', 'card_expired', 'card_expires_soon')),
  nextPaymentAt: optional(iso),
  scheduledDowngrade: optional(record({ tariffTitle: filledText, exceededLimits: list(text) })),
  storagePerUser: optional(int),
  seatsPaid: optional(int),
  seatsLimit: optional(int),
} satisfies Shape;

const ADDRESS = {
  name: optional(text),
  note: optional(nullable(text)),
  active: optional(bool),
  addressType: optional(oneOf('regular-alias', 'short-alias', 'hidden-alias')),
} satisfies Shape;

const MESSAGE = {
  seen: optional(bool),
  flagged: optional(bool),
  answered: optional(bool),
  forwarded: optional(bool),
} satisfies Shape;

/**
 * Requests carry ISO dates, but these records hold milliseconds: `1970-01-01T00:00:01Z` becomes
 * 1000, and null stays null.
 */
const toTime = (date: string | null) => (date === null ? null : Date.parse(date));

function changeUser(world: World, user: User, set: Read<typeof USER>): void {
  // What isn't named here ends up in the preferences, so a new field of `USER` that is no
  // preference must be taken out on this line.
  const { name, plus, usedStorage, hiddenAddressLimit, ...preferences } = set;
  // The name is stored twice, on the user and on the main address, and both have to change
  // together.
  if (name !== undefined) {
    user.name = name;
    mainAddress(user).name = name;
  }
  if (plus !== undefined) user.plus = plus;
  if (usedStorage !== undefined) user.otherStorage = usedStorage;
  // The test is for undefined and not for a falsy value, so that 0 and null are stored too.
  if (hiddenAddressLimit !== undefined) user.hiddenAddressLimit = hiddenAddressLimit;
  // `Object.assign` also copies keys whose value is undefined, so this counts on `readRecord`
  // leaving out fields that weren't sent.
  Object.assign(user.preferences, preferences);
  // No session is excepted, since the change didn't come from one of the user's own clients.
  world.events.send(user.id, 'profile.changed');
}

function changeMember(world: World, user: User, set: Read<typeof MEMBER>): void {
  const workspace = workspaceOf(world, user);
  // Both are checked before the first write, so a refused request leaves the user unchanged.
  if (!workspace || !user.membership) notFound('That user is no member');
  // The rest holds the fields that have the same name in the membership. Those named here are
  // stored elsewhere, renamed or converted first.
  const { fullName, domainRole, usedStorage, purgeAt, totp, webauthnKeys, ...membership } = set;
  Object.assign(user.membership, membership);
  if (domainRole !== undefined) user.membership.role = domainRole;
  // `purgeAt` is kept out of the copy above because the membership holds it in milliseconds, not
  // as text.
  if (purgeAt !== undefined) user.membership.purgeAt = toTime(purgeAt);
  if (fullName !== undefined) user.name = fullName;
  if (usedStorage !== undefined) user.otherStorage = usedStorage;
  if (totp !== undefined) user.secondFactor.totp = totp;
  if (webauthnKeys !== undefined) user.secondFactor.securityKeys = webauthnKeys;
  // The event goes to the administrators of the workspace, whose list of members has changed.
  tellAdministrators(world, workspace, 'members.changed');
}

function changeWorkspace(world: World, workspace: Workspace, set: Read<typeof WORKSPACE>): void {
  if (set.deletionScheduledAt !== undefined) workspace.deletionScheduledAt = toTime(set.deletionScheduledAt);
  if (set.destroyingAt !== undefined) workspace.destroyingAt = toTime(set.destroyingAt);
  tellAdministrators(world, workspace, 'workspace.changed');
}

/** Changes that don't come from the client: a locked member, a failed payment, a full mailbox. */
export function addDevRecordRoutes(app: App, world: World, getUser: (name: string) => User): void {
  const getWorkspace = (id: string) => world.workspaces.find((known) => known.id === id) ?? notFound();

  // The keys of this table are the allowed kinds and also make up the list in the error message,
  // so a new kind needs only an entry here.
  const change: Record<string, (id: string, set: unknown) => void> = {
    user: (id, set) => changeUser(world, getUser(id), readRecord(set, USER)),
    member: (id, set) => changeMember(world, getUser(id), readRecord(set, MEMBER)),
    workspace: (id, set) => changeWorkspace(world, getWorkspace(id), readRecord(set, WORKSPACE)),
    domain(id, set) {
      // The id doesn't say which workspace the domain belongs to, so all of them are searched.
      const workspace = world.workspaces.find(({ domains }) => domains.some((domain) => domain.id === id));
      if (!workspace) notFound();
      // The `!` holds because the workspace was chosen for containing this very domain.
      Object.assign(workspace.domains.find((domain) => domain.id === id)!, readRecord(set, DOMAIN));
      tellAdministrators(world, workspace, 'workspace.changed');
    },
    subscription(id, set) {
      const workspace = getWorkspace(id);
      Object.assign(workspace.plan, readRecord(set, SUBSCRIPTION));
      tellAdministrators(world, workspace, 'subscription.changed');
    },
    address(id, set) {
      const addresses = [...world.users.values()].flatMap((user) => user.addresses);
      // This is the object in the user's own list, not a copy, so assigning to it changes the
      // user's address. No event is sent here.
      const address = addresses.find((candidate) => candidate.id === id) ?? notFound();
      Object.assign(address, readRecord(set, ADDRESS));
    },
    // A message is named by its folder and id, as in "alice-inbox:90".
    message(id, set) {
      // `alice-inbox:90` gives the folder `alice-inbox` and, after `Number`, the message id 90.
      const [folder = '', uid = ''] = id.split(':');
      // The owner is found through the folder, which works only while no two users have a folder
      // with the same id.
      const user = [...world.users.values()].find(({ folders }) => folders.some((own) => own.id === folder));
      if (!user) notFound();
      setFlags(world, user, [getMessage(user, folder, Number(uid))], readRecord(set, MESSAGE));
    },
  };

  app.post('/dev/records', async (c) => {
    const { kind, id, set } = await readBody(c, { kind: filledText, id: filledText, set: anything });
    // `Object.hasOwn` keeps inherited names such as `toString` from passing as a kind.
    const apply = Object.hasOwn(change, kind) ? change[kind] : undefined;
    if (!apply) refuseFields([`kind must be one of ${Object.keys(change).join(', ')}`]);
    // `set` is still unchecked at this point; the chosen function reads it against its shape.
    apply(id, set);
    return c.json({ success: true });
  });
}
