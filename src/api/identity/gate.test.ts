import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startScriptedService } = await import('../testing/scriptedService');
  return startScriptedService();
});

import { announceAccountChange } from '@/accounts/accountChange';
import { prepareRequest, sendRequest } from '../pipeline/request';
import type { IdentityHeaders } from '../types';
import { describeIdentityError, describeSensitiveFailure, SensitiveActionError } from './failures';
import { registerIdentityCaptcha, runSensitiveAction, sendThroughIdentity, solveChallenge } from './gate';
import { isGatedRoute } from './gatedRoutes';

const BASE_URL = JSON.parse(process.env.APP_MANIFEST ?? '').extra.API_BASE_URL;

const CHALLENGE = {
  status: 403,
  body: {
    code: 'ChallengeRequired',
    challenge: { challenge_id: 'c1', type: 'captcha', params: { sitekey: 'k' } },
  },
};
const RECOLLECT = { status: 403, body: { code: 'Recollect' } };
const DONE = { body: { done: true } };

/** Sets the API's answers in order; the last one is repeated. The identity service always answers with `collect`. */
function script(answers: object[], collect: object = { body: { client_id: 'client', token: 'ticket' } }) {
  let turn = 0;
  service.answer = ({ url }) => {
    if (url.startsWith('/identity')) return collect;
    turn += 1;
    return answers[Math.min(turn, answers.length) - 1] ?? {};
  };
}

const collects = () => service.log().filter((line) => line.includes('/identity/v1/collect')).length;
const exchange = (method: string, url: string, headers: Record<string, string | undefined> = {}) =>
  sendRequest(prepareRequest({ method, url, headers }), { baseUrl: BASE_URL, prepareHeaders: () => {} });
const pass = (
  method: string,
  url: string,
  headers?: Record<string, string>,
  options?: Parameters<typeof sendThroughIdentity>[2],
) =>
  sendThroughIdentity(
    prepareRequest({ method, url, headers }),
    (request) => exchange(method, request.url, request.headers),
    options,
  );
const act = async (identityHeaders: IdentityHeaders) => {
  const { data, error } = await exchange('POST', '/v1/messages/submit', identityHeaders);
  if (error) throw error;
  return data;
};

beforeEach(() => {
  service.requests.length = 0;
  registerIdentityCaptcha(async () => 'token');
  vi.spyOn(console, 'warn').mockImplementation(() => {});
});
afterAll(() => service.close());

describe('a captcha closes', () => {
  /** A captcha that stays open until it is closed. `happen` runs instead of an answer. */
  const leaveOpen = (happen: () => void) =>
    registerIdentityCaptcha(
      (_siteKey, signal) =>
        new Promise((resolve) => {
          signal?.addEventListener('abort', () => resolve(null));
          happen();
        }),
    );
  const unsolved = { error: { data: { code: 'IdentityFailed', reason: 'unsolved' } } };
  beforeEach(() => script([CHALLENGE]));

  test('when its request is given up', async () => {
    const givenUp = new AbortController();
    leaveOpen(() => givenUp.abort());
    expect(await pass('POST', '/v1/auth/sign-in', {}, { signal: givenUp.signal })).toMatchObject(unsolved);
  });

  test('when its account leaves, and does not open after that', async () => {
    const account = { isHere: true, isCurrent: () => account.isHere };
    const ask = vi.fn(() => {
      announceAccountChange();
      account.isHere = false;
    });
    leaveOpen(ask);
    expect(await pass('POST', '/v1/members', {}, { account })).toMatchObject(unsolved);
    expect(await pass('POST', '/v1/members', {}, { account })).toMatchObject(unsolved);
    expect(ask).toHaveBeenCalledOnce();
  });
});

test.each([
  ['post', '/v1/auth/sign-in?x=1', true],
  ['POST', '/v1/auth/sign-in/more', false],
  ['GET', '/v1/members', false],
  ['POST', '/v1/members', true],
  ['DELETE', '/v1/auth/2fa/totp', true],
  ['POST', '/v1/enterprise-registration/a1/plan', true],
  ['POST', '/v1/enterprise-registration//plan', false],
])('%s %s is gated: %s', (method, url, expected) => expect(isGatedRoute({ method, url })).toBe(expected));

describe('inside the request pipeline', () => {
  const SIGN_IN = '/v1/auth/sign-in';

  test('an unprotected route gets a ticket only when the service asks for one', async () => {
    script([DONE]);
    await pass('GET', '/v1/mailboxes');
    expect(collects()).toBe(0);

    script([RECOLLECT, DONE]);
    expect(await pass('GET', '/v1/mailboxes')).toMatchObject({ data: { done: true } });
    expect(collects()).toBe(1);
    expect(service.requests.at(-1)?.headers).toMatchObject({
      'x-client-id': 'client',
      'x-context-token': 'ticket',
    });
  });

  test('a request of a flow that ran the gate itself is sent unchanged', async () => {
    script([RECOLLECT]);
    expect(await pass('POST', SIGN_IN, { 'X-Context-Token': 't' })).toMatchObject({ error: { status: 403 } });
    expect(service.requests).toHaveLength(1);
  });

  test.each([
    ['a fourth challenge', [CHALLENGE], 412, 'unsolved'],
    ['a second new ticket in a row', [RECOLLECT], 412, 'exhausted'],
  ])('gives up at %s', async (_case, answers, status, reason) => {
    script(answers);
    const { error } = await pass('POST', SIGN_IN);
    expect(error).toMatchObject({ status, data: { code: 'IdentityFailed', reason } });
    expect(describeIdentityError(error)).toBe(
      describeSensitiveFailure(new SensitiveActionError(reason as never)),
    );
  });

  test('a ticket that expires during a captcha does not count towards the limit', async () => {
    script([RECOLLECT, CHALLENGE, RECOLLECT, CHALLENGE, DONE]);
    expect(await pass('POST', SIGN_IN)).toMatchObject({ data: { done: true } });
    expect(collects()).toBe(3);
  });

  test.each([
    ['out of order', 1, { status: 502 }],
    ['unreachable', 1, { drop: true }],
    ['answering without a token', 1, { body: { client_id: 'c', token: '' } }],
    ['refusing the device', 0, { status: 401 }],
    ['refusing the client', 0, { status: 403 }],
  ])('an identity service %s lets %i sign-in through', async (_case, sent, collect) => {
    script([DONE], collect);
    await pass('POST', SIGN_IN);
    expect(service.log().filter((line) => line === `POST ${SIGN_IN}`)).toHaveLength(sent);
  });

  test('limits and outages of the API reach the screen unchanged', async () => {
    const busy = { status: 429, body: { code: 'TooManyRequests', retry_after: 90 } };
    script([busy]);
    const { error } = await pass('POST', SIGN_IN);
    expect(error).toEqual({ status: 429, data: busy.body });
    expect(describeIdentityError(error)).toBe('Too many attempts. Please try again in about 2 minutes.');
  });

  test('an outage right after a solved challenge ends the request', async () => {
    script([CHALLENGE, { status: 503, body: { error: 'Identity service unavailable' } }]);
    expect(await pass('POST', SIGN_IN)).toMatchObject({
      error: { status: 503, data: { reason: 'unavailable' } },
    });
  });
});

describe('in a flow that runs the gate itself', () => {
  const run = () => runSensitiveAction(act, { solve: solveChallenge });

  test('no request is sent without a ticket', async () => {
    script([DONE], { status: 502 });
    await expect(run()).rejects.toMatchObject({ reason: 'unavailable' });
    script([DONE], { drop: true });
    await expect(run()).rejects.toMatchObject({ reason: 'unattested' });
    expect(service.log().filter((line) => line.includes('/v1/messages'))).toEqual([]);
  });

  test.each([
    ['any outage', { status: 503 }, { reason: 'unavailable' }],
    ['a limit', { status: 429, body: { code: 'TooManyRequests', retry_after: 30 } }, { retryAfterSec: 30 }],
    ['a refusal of another kind', { status: 413 }, { status: 413 }],
  ])('%s ends it', async (_case, answer, failure) => {
    script([answer]);
    await expect(run()).rejects.toMatchObject(failure);
  });

  test('a closed captcha ends it', async () => {
    registerIdentityCaptcha(async () => null);
    script([CHALLENGE, DONE]);
    await expect(run()).rejects.toMatchObject({ reason: 'unsolved' });
  });
});

test('actions that start together share one ticket', async () => {
  script([DONE]);
  await Promise.all([pass('POST', '/v1/members'), pass('POST', '/v1/members')]);
  expect(collects()).toBe(1);
});
