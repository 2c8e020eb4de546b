/*
 * Runs a table of account changes against a local service through testChanges. Each row names the
 * request that a change sends, the thunk that makes the change in the app and a way to make it
 * from another device. It also gives two readings to compare: one from the app's store and one
 * from the service's state. Rows that need a starting point build it in prepare. The secret and
 * the session ids found there are kept in module variables, so change and elsewhere depend on
 * prepare having run first.
 */
import { vi } from 'vitest';

/**
 * vi.hoisted runs this before the static imports below are evaluated, so the service is already
 * started when the app's modules load. For the same reason the starter has to come from a dynamic
 * import: a static one would not be ready yet.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});
// The real navigator would load all screens.
vi.mock('@/navigation/navigationRef', () => ({ navigationRef: { isReady: () => false } }));

import { guardAccount } from '@/accounts/accountGuard';
import { hashSHA256, openSeedPhrase, signSeedAction } from '@/accounts/keys';
import type { UserProfile } from '@/accounts/types';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { testChanges } from '@/api/testing/changeTable';
import { endOtherSessions, endSession } from '@/auth/activeSessions/endSessions';
import { changeProfile } from '@/auth/changeProfile';
import { buildRecoveryRequest } from '@/auth/credentials/newPassword';
import { recoverWithPhrase } from '@/auth/recovery/recoverWithPhrase';
import {
  askRecoveryStatus,
  changeAddress,
  mailAddressCode,
  proveAddress,
  removeAddress,
} from '@/auth/recoveryEmail/addressChanges';
import { settingApi } from '@/auth/settingApi';
import { userApi } from '@/auth/userApi';
import type { StoreAccess, StoreState } from '@/store/state';
import { ACCOUNTS, type TestClient } from '../../service/testing/client';
import { totpCode } from '../../service/world/totp';
import { changePassword } from './account/changePassword';
import { deleteAccount } from './account/deleteAccount';
import { confirmAuthenticator, removeAuthenticator, requestSecret } from './security/twoFactor';

const { phrase, password } = ACCOUNTS.alice;
const PROFILE = { method: 'PATCH', path: '/v1/users/profile$' };
const SECOND_FACTOR = '/v1/auth/2fa/totp';

/**
 * Takes the body first and the device later, so that a row can fix the body while the table is
 * built and the request goes out only when the test has a device.
 */
const patchProfile = (body: object) => (device: TestClient) =>
  device.send('PATCH', '/v1/users/profile', { body });
/**
 * The other device picks a different password than the rows do ('Fresh#2025' against 'Valley#22'),
 * so the outcome of the two sides can be told apart.
 */
const choosePassword = async (device: TestClient) =>
  device.post(
    '/v1/auth/recovery',
    buildRecoveryRequest({ username: 'alice' }, phrase, 'Fresh#2025'),
    await device.ticket(),
  );

/** The service accepts codes of the newest key only. */
let secret = '';
/**
 * Has to run before confirm and confirmElsewhere, because both compute their code from the secret
 * stored here. Another call replaces the secret.
 */
const makeSecret = async ({ dispatch }: StoreAccess) => {
  secret = (await dispatch(requestSecret())) ?? '';
};
/**
 * The code is computed at the moment of the call, since a TOTP code is valid only for a short time
 * window.
 */
const confirm = ({ dispatch }: StoreAccess) => dispatch(confirmAuthenticator(totpCode(secret, Date.now())));
/**
 * Uses the secret that the app requested, so the other device completes the same setup instead of
 * starting its own.
 */
const confirmElsewhere = async (device: TestClient) => {
  const token = totpCode(secret, Date.now());
  await device.send('PUT', SECOND_FACTOR, { body: { token, keepRequired2fa: true } });
};
/**
 * Removal is proved by a signature made with the seed phrase for this action and this user, so no
 * authenticator code is needed here.
 */
const removeElsewhere = async (device: TestClient) => {
  const proof = await signSeedAction({ seed: phrase, action: 'totp:reset', targetId: 'alice' });
  const headers = await device.ticket();
  await device.send('DELETE', SECOND_FACTOR, { body: { username: 'alice', ...proof }, headers });
};

const readSessions = ({ dispatch }: StoreAccess) =>
  dispatch(settingApi.endpoints.getSessions.initiate(undefined, ASK_SERVICE));
/**
 * Leaves out the current session: ending that one would sign out the very device under test.
 */
const getOthers = ({ settings }: StoreState) =>
  settings.sessions.filter(({ isCurrent }) => !isCurrent).map(({ id }) => id);
/**
 * The service keeps ended sessions in its list and marks them, so they must be filtered out before
 * the count can match the length of the app's list. Three sessions with one ended count as 2.
 */
const countLiving = (sessions: { state: string }[]) =>
  sessions.filter(({ state }) => state !== 'ended').length;
/**
 * Reads seededSessions only when called, which is why the variable may be declared below and
 * filled later by prepare.
 */
const endElsewhere = (device: TestClient) => device.post('/v1/auth/logout', { sessions: seededSessions });
let seededSessions: string[] = [];
const SESSIONS = {
  method: 'POST',
  path: '/v1/auth/logout$',
  read: readSessions,
  // The ids are copied before the change, because the list in the store is what the change is
  // expected to shorten.
  prepare: async ({ getState }: StoreAccess) => {
    seededSessions = getOthers(getState());
  },
  elsewhere: endElsewhere,
  shown: ({ settings }: StoreState) => settings.sessions.length,
  held: ({ sessions }: { sessions: { state: string }[] }) => countLiving(sessions),
};

/**
 * A new password is recognised by the seed phrase encrypted with it: shown takes the phrase from
 * the store, held the one in the service's profile. A stored password that does not open the
 * stored phrase gives 'not opened' instead, so a password and a phrase that don't belong together
 * are not mistaken for a finished change.
 */
const NEW_PASSWORD = {
  method: 'POST',
  path: '/v1/auth/recovery$',
  elsewhere: choosePassword,
  // If the device has a password, it must decrypt the seed phrase.
  shown: ({ user }: StoreState) =>
    !user.password || openSeedPhrase(user.phrases ?? '', user.password) ? user.phrases : 'not opened',
  held: ({ profile }: { profile: UserProfile }) => profile.encryptedSeedPhrase,
};
const REQUIRED = {
  shown: ({ user }: StoreState) => user.data?.required2fa,
  held: ({ profile }: { profile: UserProfile }) => profile.required2fa,
};

/**
 * The requests carry the hash of the password, not the password itself.
 */
const ADDRESS = { email: 'alice@home.example', password: hashSHA256(password) };
const OTHER_ADDRESS = { ...ADDRESS, email: 'alice@work.example' };
/**
 * Compares the status alone, which doesn't tell which address it belongs to. A row that swaps one
 * address for another therefore needs a further check.
 */
const RECOVERY_ADDRESS = {
  shown: ({ user }: StoreState) => user.data?.recoveryEmailStatus,
  held: ({ profile }: { profile: UserProfile }) => profile.recoveryEmailStatus,
};
const addressRequests = userApi.endpoints;
/**
 * Describes the account for the address helpers. readStatus dispatches to the store passed in, so
 * a fresh owner is made for each store; isOnScreen is constant because no page is rendered here.
 */
const ownerOf = ({ dispatch }: StoreAccess) => ({
  login: 'alice',
  isOnScreen: true,
  readStatus: () => dispatch(askRecoveryStatus()),
});
/**
 * Fixes the address and the endpoint, and returns a change that waits for a store. The request is
 * handed over as a function, so it is sent by the helpers and not while the arguments are built.
 */
const sendCodeTo =
  (address: typeof ADDRESS, endpoint: 'setRecoveryEmail' | 'changeRecoveryEmail') => (store: StoreAccess) => {
    const owner = ownerOf(store);
    const request = () => store.dispatch(addressRequests[endpoint].initiate(address));
    return changeAddress(owner, mailAddressCode(request, { email: address.email, ...owner }));
  };
const sendCode = sendCodeTo(ADDRESS, 'setRecoveryEmail');
const readMail = async () => (await service.dev('GET', '/codes?login=alice')).body;
const readCode = async (): Promise<string> => (await readMail()).code;
/**
 * Needs a mailed code, so sendCode must have run before. The code is read from the service's
 * development route, which stands in for opening the mail.
 */
const proveCode = async (store: StoreAccess) => {
  const owner = ownerOf(store);
  const code = await readCode();
  const verify = () => store.dispatch(addressRequests.verifyRecoveryEmail.initiate({ code }));
  return changeAddress(owner, proveAddress(verify, ADDRESS.email, owner.readStatus));
};
/**
 * The order matters: the code can be read only after it was mailed.
 */
const haveAddress = async (store: StoreAccess) => {
  await sendCode(store);
  await proveCode(store);
};
/**
 * Returns the arguments for changeAddress rather than calling it. `as const` keeps them a tuple,
 * without which the spread in the row below would not type-check.
 */
const deleteAddress = (store: StoreAccess) => {
  const owner = ownerOf(store);
  const { password: hash } = ADDRESS;
  const remove = () => store.dispatch(addressRequests.removeRecoveryEmail.initiate({ password: hash }));
  return [owner, removeAddress(remove, owner.readStatus)] as const;
};

testChanges(service, {
  'a new name': {
    ...PROFILE,
    change: ({ dispatch }) => dispatch(changeProfile({ name: 'Alice Winter' })),
    elsewhere: patchProfile({ name: 'Alice Winter' }),
    shown: ({ user }) => user.data?.name,
    held: ({ profile }) => profile.name,
  },
  'a switch of the profile': {
    ...PROFILE,
    change: ({ dispatch }) => dispatch(changeProfile({ securityHelperEnabled: false })),
    elsewhere: patchProfile({ securityHelperEnabled: false }),
    shown: ({ user }) => user.data?.securityHelperEnabled,
    held: ({ profile }) => profile.securityHelperEnabled,
  },
  'a new password': {
    ...NEW_PASSWORD,
    change: ({ dispatch }) =>
      dispatch(changePassword({ currentPassword: password, newPassword: 'Valley#22' })),
  },
  'a new password by phrase': {
    ...NEW_PASSWORD,
    change: ({ dispatch }) =>
      dispatch(recoverWithPhrase({ username: 'alice', phrase, newPassword: 'Valley#22' })),
  },
  'an authenticator that is set up': {
    ...REQUIRED,
    method: 'PUT',
    path: `${SECOND_FACTOR}$`,
    prepare: makeSecret,
    change: confirm,
    elsewhere: confirmElsewhere,
  },
  'an authenticator that is taken away': {
    ...REQUIRED,
    method: 'DELETE',
    path: `${SECOND_FACTOR}$`,
    // An authenticator must be confirmed before there is one to take away.
    prepare: async (store) => {
      await makeSecret(store);
      await confirm(store);
    },
    change: ({ dispatch }) => dispatch(removeAuthenticator(phrase)),
    elsewhere: removeElsewhere,
  },
  'one session that is ended': {
    ...SESSIONS,
    // Ends just the first of the other sessions, while the other device ends all of them. The
    // assertion relies on prepare having found at least one.
    change: ({ dispatch }) => dispatch(endSession(seededSessions[0]!)),
  },
  'all other sessions that are ended': {
    ...SESSIONS,
    change: ({ dispatch }) => dispatch(endOtherSessions(seededSessions)),
  },
  'a code for a recovery address': {
    ...RECOVERY_ADDRESS,
    method: 'POST',
    path: '/v1/recovery-email/set$',
    change: sendCode,
    elsewhere: (device) => device.post('/v1/recovery-email/set', ADDRESS),
  },
  'a recovery address that is proved': {
    ...RECOVERY_ADDRESS,
    method: 'POST',
    path: '/v1/recovery-email/verify$',
    prepare: sendCode,
    change: proveCode,
    // The code is fetched inside the function because it doesn't exist until prepare has mailed
    // it.
    elsewhere: async (device) => device.post('/v1/recovery-email/verify', { code: await readCode() }),
  },
  'a code for another recovery address': {
    ...RECOVERY_ADDRESS,
    method: 'PUT',
    path: '/v1/recovery-email/change$',
    // The clock moves by 61 seconds, one more than the minute that has to pass.
    prepare: async (store) => {
      await haveAddress(store);
      // The service mails the next code after a minute.
      await service.dev('POST', '/time', { addMs: 61_000 });
    },
    change: sendCodeTo(OTHER_ADDRESS, 'changeRecoveryEmail'),
    elsewhere: (device) => device.send('PUT', '/v1/recovery-email/change', { body: OTHER_ADDRESS }),
    // The status can't show which address was asked for, so the recipient of the latest mail
    // decides whether the change was made.
    isMade: async () => (await readMail()).to === OTHER_ADDRESS.email,
  },
  'a recovery address that is deleted': {
    ...RECOVERY_ADDRESS,
    method: 'POST',
    path: '/v1/recovery-email/remove$',
    prepare: haveAddress,
    change: (store) => changeAddress(...deleteAddress(store)),
    elsewhere: (device) => device.post('/v1/recovery-email/remove', { password: ADDRESS.password }),
  },
  'a deleted account': {
    method: 'DELETE',
    path: '/v1/users/profile$',
    change: ({ dispatch }) => dispatch(deleteAccount(guardAccount())),
    elsewhere: (device) => device.send('DELETE', '/v1/users/profile'),
    // Both readings are booleans here: the app answers whether the account is still in its list,
    // the service whether it still has a state for the user. After the deletion both are false.
    shown: ({ user }) => user.accounts.some(({ userId }) => userId === 'u_alice'),
    held: (state) => state !== undefined,
  },
});
