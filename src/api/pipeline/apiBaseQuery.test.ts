/*
 * Checks how requests behave around accounts and sessions: whose name they carry, when an expired
 * session is renewed, what an answer may change in the store, and when a request is repeated or
 * given up. A scripted service records the requests, and each test sets service.answer to decide
 * the replies. Tests then compare the recorded requests with the result for the caller and the
 * user state. The service is shared by the whole file, so its script and its record are cleared
 * before each test.
 */
import { afterAll, afterEach, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';

/**
 * Vitest runs this before the static imports, so the service is already up when the pipeline's
 * modules are loaded.
 */
const service = await vi.hoisted(async () => {
  const { startScriptedService } = await import('../testing/scriptedService');
  return startScriptedService();
});

import { userActions } from '@/accounts/authSlice';
import { switchActiveAccount } from '@/accounts/resets';
import { onSessionLoss } from '@/accounts/sessionLoss';
import { authApi } from '@/auth/authApi';
import { userApi } from '@/auth/userApi';
import { aiApi } from '@/mail/ai/aiApi';
import { securityHelperApi } from '@/mail/ai/securityHelperApi';
import { composerApi } from '@/mail/outbox/requests/composerApi';
import { createTestStore } from '../testing/createTestStore';

const { getPublicKey, getRecoveryEmailStatus, checkUsernameAvailabity, getProfile, changePassword } =
  userApi.endpoints;

let store: ReturnType<typeof createTestStore>;

/** Renewals are counted as long as the process runs, so each test uses its own accounts. */
let u1: string;
let u2: string;
let testNumber = 0;

/**
 * The account signed in last is the active one. Tests that need u1 active and u2 in the background
 * therefore sign in u2 first.
 */
const signIn = (userId: string, accessToken?: string) =>
  store.dispatch(userActions.registerAuthSession({ userId, accessToken }));
/**
 * Different addresses make different queries. Equal ones asked at the same time would share one
 * request, which is why tests that count requests vary the address.
 */
const askKey = (address = 'bob@vorlix.example') => store.dispatch(getPublicKey.initiate(address));
const getUser = () => store.getState().user;
/**
 * Compares only the beginning of a log line, so KEY counts the key requests for whatever address.
 */
const countOf = (line: string) => service.log().filter((entry) => entry.startsWith(line)).length;

const mail = {
  from: { address: 'alice@vorlix.example', name: 'Alice' },
  to: [],
  cc: [],
  bcc: [],
  subject: '',
  attachments: [],
};

const REFRESH = 'POST /v1/auth/refresh';
const KEY = 'GET /v1/addresses/public-key';

interface Renewal {
  status: number;
  body?: unknown;
}

/** All sessions are expired until they are renewed. `renewal` answers the renewal. */
function expireSession(renewal: () => Renewal | Promise<Renewal>) {
  // One flag stands for the sessions of all accounts: a renewal for one of them makes every later
  // request succeed.
  let isValid = false;
  service.answer = async ({ url }) => {
    // Tickets are handed out even while the session is expired, so a 401 can come only from the
    // request itself or from its renewal.
    if (url.startsWith('/identity')) return { body: { client_id: 'client', token: 'ticket' } };
    if (!url.startsWith('/v1/auth/refresh')) return { status: isValid ? 200 : 401 };
    const answer = await renewal();
    // Only a 200 makes the sessions valid. After any other answer the service goes on refusing
    // with 401.
    isValid = answer.status === 200;
    return answer;
  };
}

beforeEach(() => {
  testNumber += 1;
  u1 = `u1-${testNumber}`;
  u2 = `u2-${testNumber}`;
  store = createTestStore();
  store.dispatch(userActions.clean());
  // Empties the existing array instead of replacing it, since the service keeps writing to the one
  // it has.
  service.requests.length = 0;
  service.answer = () => ({});
  // Many tests provoke failures that the code logs; the mock keeps them out of the test output.
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  // Without this, the simulated timers of one test would stay in force for the next and hold up
  // its requests.
  vi.useRealTimers();
  vi.restoreAllMocks();
});
afterAll(() => service.close());

describe('what a request carries', () => {
  test('the active account, and a token only where an older version left one', async () => {
    // The text 'null' is stored in place of a token and must count as none, so no authorization
    // header may be sent for u1.
    signIn(u1, 'null');
    await askKey('a+b@x.example');
    signIn(u2, 'old-token');
    await askKey();
    const [cookieAccount, legacyAccount] = service.requests;
    // The plus sign must arrive as %2B, because a bare one in a query is commonly read as a space.
    expect(cookieAccount?.url).toBe('/v1/addresses/public-key?address=a%2Bb%40x.example');
    expect(cookieAccount?.headers).toMatchObject({ 'x-user-id': u1 });
    expect(cookieAccount?.headers).not.toHaveProperty('authorization');
    expect(legacyAccount?.headers).toMatchObject({ 'x-user-id': u2, authorization: 'Bearer old-token' });
  });
});

test('a sign-up names no account, and its ticket is not in the body', async () => {
  signIn(u1);
  // The ticket comes with the id of the signed-in account. Only the ticket may become a header,
  // and identityHeaders itself must be taken out of the body.
  const account = { username: 'carol', identityHeaders: { 'x-user-id': u1, 'x-context-token': 'ticket' } };
  await store.dispatch(authApi.endpoints.register.initiate(account as never));
  const [request] = service.requests;
  expect(request?.headers).toMatchObject({ 'x-context-token': 'ticket' });
  expect(request?.headers).not.toHaveProperty('x-user-id');
  expect(request?.body).toBe('{"username":"carol"}');
});

describe('a request during a switch of accounts', () => {
  // u1 is active and has no token, while u2 has one. A mix-up of the two accounts therefore shows
  // in the id as well as in the authorization header.
  beforeEach(() => {
    signIn(u2, 'old-token');
    signIn(u1);
  });

  test('belongs to the former account if it began before the switch', async () => {
    // The request is not awaited, so the switch happens while it is still on its way.
    const pending = askKey();
    switchActiveAccount(store.dispatch, u2);
    await pending;
    expect(service.requests[0]?.headers['x-user-id']).toBe(u1);
  });

  test('belongs to the account that started it, also after a ticket or captcha', async () => {
    // The headers name u2 although u1 is active. The token must follow the named account too;
    // otherwise u2's mail would go out with the credentials of another.
    const identityHeaders = { 'x-user-id': u2, 'x-context-token': 'ticket' };
    await store.dispatch(composerApi.endpoints.sendMessage.initiate({ ...mail, html: '', identityHeaders }));
    const [request] = service.requests;
    expect(request?.headers).toMatchObject({ 'x-user-id': u2, authorization: 'Bearer old-token' });
    expect(request?.body).not.toContain('ticket');
  });
});

describe('an expired session', () => {
  test('is renewed once for three requests, which are then sent again', async () => {
    signIn(u1, 'old-token');
    expireSession(async () => {
      // The renewal is held back until all three requests have been sent, so that each of them
      // meets the expired session.
      await vi.waitUntil(() => countOf(KEY) === 3, { interval: 1 });
      return { status: 200 };
    });
    const results = await Promise.all([askKey('a@x'), askKey('b@x'), askKey('c@x')]);
    expect(results.map(({ error }) => error)).toEqual([undefined, undefined, undefined]);
    // One renewal serves all three: three refused requests and three repeats make six.
    expect([countOf(REFRESH), countOf(KEY)]).toEqual([1, 6]);
    // The renewed session uses cookies, so the token of the older version is removed.
    expect(getUser().token).toBeNull();
    expect(service.requests.at(-1)?.headers).not.toHaveProperty('authorization');
  });

  test('a 401 that arrives after the renewal causes no second one', async () => {
    signIn(u1);
    // This placeholder is replaced at once, because a promise runs its executor while it is being
    // created.
    let releaseSlow = () => {};
    const slow = new Promise<void>((resolve) => {
      releaseSlow = resolve;
    });
    let isValid = false;
    // Before the renewal, a slow request hangs until it is released and then gets a 401, while
    // other key requests are refused immediately. After the renewal, new requests succeed,
    // including the repeat of the slow one.
    service.answer = async ({ url }) => {
      if (url.startsWith('/v1/auth/refresh')) isValid = true;
      else if (isValid) return {};
      else if (url.includes('slow')) await slow;
      else return { status: 401 };
      return url.includes('slow') ? { status: 401 } : {};
    };
    const late = askKey('slow@x');
    // The slow request must have reached the service before the quick one sets off the renewal.
    // Otherwise it would be sent with the new session and never be refused.
    await expect.poll(() => countOf(KEY)).toBe(1);
    await askKey('quick@x');
    releaseSlow();
    expect((await late).error).toBeUndefined();
    // The late 401 belongs to the session before the renewal, so the request is just sent again.
    expect(countOf(REFRESH)).toBe(1);
  });

  test.each([
    { status: 401 },
    { status: 403, body: { error: 'Unauthorized' } },
    { status: 403 },
    { status: 404 },
  ])('a renewal refused with %j signs out that account alone, and says so', async (refusal) => {
    signIn(u1);
    signIn(u2);
    const lost: string[] = [];
    // The function that onSessionLoss returns is called when the test is over.
    onTestFinished(onSessionLoss(({ userId }) => lost.push(userId)));
    expireSession(() => refusal);
    // The caller gets the 401 of its own request, even where the renewal was refused with 403 or
    // 404.
    expect((await askKey()).error).toMatchObject({ status: 401 });
    expect(lost).toEqual([u2]);
    expect(getUser()).toMatchObject({ activeUserId: u1, accounts: [{ userId: u1 }] });
    // After a refused renewal the request is not sent a second time.
    expect(countOf(KEY)).toBe(1);
  });

  test('of the only account signs it out and tells the user', async () => {
    signIn(u1);
    const lost: string[] = [];
    onTestFinished(onSessionLoss(({ userId }) => lost.push(userId)));
    expireSession(() => ({ status: 401 }));
    await askKey();
    expect(lost).toEqual([u1]);
    // With no other account to move on to, none is active afterwards.
    expect(getUser().activeUserId).toBeNull();
  });

  test.each([
    { status: 503 },
    { status: 429 },
    { status: 403, body: '<html>Blocked by your network</html>' },
    { status: 401, body: '<!doctype html><title>Room number, please</title>' },
    { status: 200, body: '<!doctype html><title>Room number, please</title>' },
  ])('an outage or a firewall (%j) signs no account out', async (answer) => {
    // None of these answers is the service's verdict on the session: it is overloaded or out of
    // order, or a web page has come in its place. That holds even for a page with status 200,
    // which must not pass for a renewal.
    signIn(u1);
    expireSession(() => answer);
    expect((await askKey()).error).toMatchObject({ status: 401 });
    expect(getUser().activeUserId).toBe(u1);
    // The renewal is tried once, and the request is not repeated after it.
    expect([countOf(REFRESH), countOf(KEY)]).toEqual([1, 1]);
  });

  test.each(['named', 'of an older version'])(
    'is not what the page of a hotel tells: an account %s stays',
    async (age) => {
      // The second case has a token but no named account, so there is no id by which the session
      // could be known.
      if (age === 'named') signIn(u1);
      else store.dispatch(userActions.setToken('old-token'));
      const before = getUser();
      service.answer = () => ({ status: 401, body: '<html>Room number, please</html>' });
      // A web page with status 401 is reported as a connection error. It starts no renewal and
      // leaves the user state as it was.
      expect((await askKey()).error).toMatchObject({ status: 'FETCH_ERROR' });
      expect(getUser()).toEqual(before);
      expect(countOf(REFRESH)).toBe(0);
    },
  );

  test('a refusal of the old session does not end a new one of the same account', async () => {
    signIn(u1);
    let isNew = false;
    service.answer = ({ url }) => {
      if (!url.startsWith('/v1/auth/refresh')) return { status: isNew ? 200 : 401 };
      // While the renewal is under way, the same account signs in again. The clock gives one far
      // later time, so that the two sessions cannot be taken for one because they began in the
      // same millisecond.
      vi.spyOn(Date, 'now').mockReturnValueOnce(9e12);
      signIn(u1);
      isNew = true;
      return { status: 401 };
    };
    // The request still fails, since its own session was refused, but the account stays signed in
    // and its next request succeeds.
    expect((await askKey()).error).toMatchObject({ status: 401 });
    expect(getUser().activeUserId).toBe(u1);
    expect((await askKey()).error).toBeUndefined();
  });

  test.each([200, 401])(
    'what was done right before a switch is done in its own name when the renewal answers %i',
    async (status) => {
      signIn(u2);
      signIn(u1);
      expireSession(() => {
        // The switch comes in the middle of the renewal, when u1's requests have been refused but
        // not yet repeated.
        switchActiveAccount(store.dispatch, u2);
        return { status };
      });
      const profile = store.dispatch(getProfile.initiate());
      const { error } = await askKey();
      await profile;
      expect(error === undefined).toBe(status === 200);
      // u2 is active by now, yet each request, repeats and renewal included, must still carry the
      // id of u1.
      expect(service.requests.every(({ headers }) => headers['x-user-id'] === u1)).toBe(true);
      // With 200 the key is asked for twice, the refused request and its repeat; with 401 only
      // once. The profile is requested once either way.
      expect([countOf(KEY), countOf('GET /v1/users/profile')]).toEqual([status === 200 ? 2 : 1, 1]);
      expect(getUser().activeUserId).toBe(u2);
      // A refused renewal removes u1 and leaves u2, so one of the two accounts remains.
      expect(getUser().accounts).toHaveLength(status === 200 ? 2 : 1);
    },
  );

  test('is renewed for an AI request as well', async () => {
    signIn(u1);
    expireSession(() => ({ status: 200 }));
    const check = securityHelperApi.endpoints.checkForSensitiveData.initiate({ text: 'passport' });
    // AI requests have a base query of their own, which sends again through repeatIfExpired once
    // the session is renewed.
    expect((await store.dispatch(check)).error).toBeUndefined();
  });

  test('mail under way reaches the service although the user switches accounts', async () => {
    signIn(u2);
    signIn(u1);
    service.answer = () => {
      // The switch happens before the answer is given. The request must not be aborted by it, and
      // its caller still receives the data.
      switchActiveAccount(store.dispatch, u2);
      return { body: { publicKey: '0x02' } };
    };
    expect(await askKey()).toEqual({ data: { publicKey: '0x02' } });
  });

  test('a session without an id leaves the other accounts signed in', async () => {
    signIn(u1);
    signIn('', 'old-token');
    expireSession(() => ({ status: 200 }));
    await askKey();
    // toMatchObject also compares the length of an array, so u1 must be the only account left.
    expect(getUser()).toMatchObject({ activeUserId: u1, accounts: [{ userId: u1 }] });
  });

  test('the password change has its own 401', async () => {
    signIn(u1);
    expireSession(() => ({ status: 200 }));
    const body = { username: 'alice', newPassword: '', encryptedSeedPhrase: '', signature: '' };
    // The 401 goes straight to the caller. No renewal may follow, so the change is not sent again
    // behind the user's back.
    expect((await store.dispatch(changePassword.initiate(body))).error).toMatchObject({ status: 401 });
    expect(countOf(REFRESH)).toBe(0);
  });
});

describe('the account named by an answer', () => {
  // Lets the service name an account in the x-user-id header of its answers.
  const nameInAnswers = (userId: string, body: unknown = {}) => {
    service.answer = () => ({ headers: { 'x-user-id': userId }, body });
  };

  test('gives a session its id, and its first profile is kept', async () => {
    signIn('', 'old-token');
    nameInAnswers(u1, { id: u1, name: 'Alice', address: 'alice@vorlix.example' });
    await store.dispatch(getProfile.initiate({ isMount: true }));
    // The answer does two things at once: it gives the session its id and brings the profile.
    // Taking on the id must not look like a switch of accounts, or the profile would be dropped.
    expect(getUser()).toMatchObject({ activeUserId: u1, data: { name: 'Alice' }, isLoading: false });
  });

  test('keeps its first profile also when its old token goes meanwhile', async () => {
    signIn('', 'old-token');
    service.answer = ({ url }) => {
      if (url !== '/v1/users/profile') return {};
      // The session gets its id and loses its old token while the profile is still on its way.
      // Neither change may make the answer look as if it belonged to someone else.
      store.dispatch(userActions.adoptActiveUserId(u1));
      store.dispatch(userActions.dropAccountBearer(u1));
      return { body: { id: u1, name: 'Alice' } };
    };
    await store.dispatch(getProfile.initiate({ isMount: true }));
    expect(getUser()).toMatchObject({ data: { name: 'Alice' }, isLoading: false });
  });

  test('is ignored on a full device, and no other account gets its profile', async () => {
    // Five accounts fill the device, with u1 active as the last one. The answer names a sixth,
    // which must be neither added nor given u1's place.
    for (const userId of ['1', '2', '3', '4', u1]) signIn(userId);
    nameInAnswers(u2, { id: u2, name: 'Stranger' });
    const { error } = await store.dispatch(getProfile.initiate());
    expect(error).toMatchObject({ status: 'CUSTOM_ERROR' });
    // The stranger's profile must not be stored under u1 either, so data stays null.
    expect(getUser()).toMatchObject({ activeUserId: u1, data: null });
  });

  test('is another one: the answer came from a proxy’s cache and is dropped', async () => {
    signIn(u2);
    signIn(u1);
    nameInAnswers(u2);
    // The answer names u2 although u1 asked. The caller gets an error instead of data that may be
    // another account's.
    expect((await askKey()).error).toMatchObject({ status: 'CUSTOM_ERROR' });
    expect(getUser().activeUserId).toBe(u1);
  });

  test('is not signed in by the answer', async () => {
    nameInAnswers(u1);
    await store.dispatch(checkUsernameAvailabity.initiate({ username: 'carol' }));
    // Nobody is signed in here, and a name in an answer is not enough to change that.
    expect(getUser().activeUserId).toBeNull();
  });

  test('does not undo a switch', async () => {
    signIn(u2);
    signIn(u1);
    service.answer = () => {
      switchActiveAccount(store.dispatch, u2);
      // The answer rightly names u1, who asked, but u2 has become active in the meantime and must
      // remain so.
      return { headers: { 'x-user-id': u1 } };
    };
    await askKey();
    expect(getUser().activeUserId).toBe(u2);
  });
});

describe('repeating and time limits', () => {
  /** Only the timers of the pipeline are simulated; the service answers in real time. */
  const holdTimers = () => vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const requestsToBe = async (count: number) => {
    // setImmediate is not among the simulated timers, so each turn lets the real network traffic
    // go on while the pipeline's clock stands still.
    while (service.requests.length < count) await new Promise(setImmediate);
  };
  const settleAnswers = async () => {
    // Gives an answer time to get through the pipeline, so that the next timer is set before the
    // clock is moved.
    for (let turn = 0; turn < 50; turn += 1) await new Promise(setImmediate);
  };

  test.each([
    ['a query that asks for it', [503, 503, 200], 3, undefined],
    ['it no more often than asked', [503, 503, 503, 200], 3, 503],
    ['nothing that will not pass', [404, 200], 1, 404],
  ])('repeats %s', async (_case, statuses, sent, finalStatus) => {
    signIn(u1);
    holdTimers();
    // The nth request gets the nth status of the list.
    service.answer = () => ({ status: statuses[service.requests.length - 1] });
    const pending = store.dispatch(getRecoveryEmailStatus.initiate());
    // Three requests have two pauses between them, 400 and then 1200 ms. Where only one request is
    // expected, the list is empty and the loop does not run.
    for (const [retry, pause] of [400, 1200].slice(0, sent - 1).entries()) {
      await requestsToBe(retry + 1);
      await settleAnswers();
      // One millisecond before the pause ends, no further request may have been sent; the last
      // millisecond sets it off.
      vi.advanceTimersByTime(pause - 1);
      await settleAnswers();
      expect(service.requests).toHaveLength(retry + 1);
      vi.advanceTimersByTime(1);
    }
    const { error } = await pending;
    expect((error as { status?: number } | undefined)?.status).toBe(finalStatus);
    expect(service.requests).toHaveLength(sent);
  });

  test.each([
    ['an ordinary request', 15_000, () => askKey()],
    ['an AI request', 90_000, () => store.dispatch(aiApi.endpoints.checkGrammar.initiate({ text: 'teh' }))],
    [
      'mail with a large file',
      120_000 + 100_000,
      () => {
        // A million characters add 100,000 ms to the 120,000 that mail has anyway, which is one
        // second for every 10,000 characters.
        const html = 'x'.repeat(1_000_000);
        return store.dispatch(composerApi.endpoints.sendMessage.initiate({ ...mail, html }));
      },
    ],
  ])('%s has its own time limit', async (_case, limitMs, start) => {
    signIn(u1);
    holdTimers();
    // The service never answers, so only the time limit can end the request.
    service.answer = () => new Promise(() => {});
    let result: Awaited<ReturnType<typeof start>> | undefined;
    // The outcome is kept in a variable so that the test can see, without waiting, that the
    // request is still open.
    const pending = start().then((outcome) => {
      result = outcome;
    });
    await requestsToBe(1);
    vi.advanceTimersByTime(limitMs - 1);
    await settleAnswers();
    expect(result).toBeUndefined();
    // One millisecond would do for a fixed limit. The rest leaves room for the mail's other
    // fields, which may lengthen its limit a little.
    vi.advanceTimersByTime(200);
    await pending;
    expect(result?.error).toMatchObject({ status: 'TIMEOUT_ERROR' });
  });
});
