/*
 * Tests the identity gate through real routes: when a ticket is needed, and how a proof of work
 * and a captcha are accepted. Each challenge test first sends a request without a solution, takes
 * the challenge from the refusal and repeats the request with the solution in its headers.
 */
import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import type { Answer } from '../../testing/client';
import { startFreshService } from '../../testing/freshService';
import { leadingZeroBits, SITE_KEYS } from '../../world/identity';

/**
 * All tests here share this service, so the rules and challenges that one test sets act on the
 * same state as the next.
 */
const service = await startFreshService();

/**
 * Tries nonces from 0 upwards until the hash has enough leading zero bits. Each further bit
 * doubles the expected work: difficulty 10 takes about 1024 hashes on average.
 */
function solve({ seed, difficulty }: { seed: string; difficulty: number }): string {
  for (let nonce = 0; ; nonce += 1) {
    const digest = createHash('sha256').update(`${seed}:${nonce}`).digest();
    if (leadingZeroBits(digest) >= difficulty) return String(nonce);
  }
}

test('a sensitive request needs a ticket, unless the identity service itself is down', async () => {
  const client = service.client();
  const attempt = () => client.post('/v1/auth/recovery-email/initiate', { username: 'bob' });
  expect((await attempt()).body.code).toBe('Recollect');
  // The rule fails one identity request, which the next `ticket` call uses up. The attempt after
  // it passes the gate without a ticket and reaches the route's own error. The second `ticket`
  // call succeeds, so the exception is over.
  await service.dev('POST', '/rules', { path: '/identity', status: 503, times: 1 });
  await client.ticket();
  expect((await attempt()).body.error).toBe('No verified recovery email');
  await client.ticket();
  expect((await attempt()).body.code).toBe('Recollect');
});

test('a proof of work is accepted only once', async () => {
  await service.dev('POST', '/identity', { challenge: 'pow', difficulty: 10 });
  const client = service.client();
  const ticket = await client.ticket();
  const attempt = (headers: Record<string, string>): Promise<Answer> =>
    client.post('/v1/auth/recovery-email/initiate', { username: 'carol' }, { ...ticket, ...headers });
  const { challenge, code } = (await attempt({})).body;
  expect(code).toBe('ChallengeRequired');
  const solution = {
    'x-challenge-id': challenge.challenge_id,
    'x-challenge-type': 'pow',
    'x-challenge-solution': solve(challenge.params),
  };
  expect((await attempt(solution)).status).toBe(200);
  expect((await attempt(solution)).body.code).toBe('ChallengeRequired');
});

test('a captcha is valid only for its own kind of request', async () => {
  const alice = await service.signedIn('alice');
  await service.dev('POST', '/identity', { challenge: 'captcha' });
  const ticket = await alice.ticket();
  const attempt = async (siteKey: string) => {
    const { challenge } = (await alice.post('/v1/addresses', {}, ticket)).body;
    expect(challenge.params).toEqual({ sitekey: SITE_KEYS.addresses });
    const page = (await alice.get(`/captcha/solved?sitekey=${siteKey}`)).body;
    const token = /tell\('(.{36,})'\)/.exec(page)![1]!;
    return alice.post(
      '/v1/addresses',
      {},
      {
        ...ticket,
        'x-challenge-id': challenge.challenge_id,
        'x-challenge-type': 'captcha',
        'x-challenge-solution': token,
      },
    );
  };
  expect((await attempt(SITE_KEYS.sending)).body.error).toBe('Invalid captcha token');
  // The body is empty, so a validation error proves that the request got past the captcha.
  expect((await attempt(SITE_KEYS.addresses)).body.error).toBe('Input validation failed');
});
