import { afterAll, beforeEach, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('../testing/localService');
  return startLocalService();
});

import { BASE_URL } from '@/deployment/environment';
import { type ApiRequest, prepareRequest, sendRequest } from './request';

beforeEach(() => service.reset());
afterAll(() => service.close());

const RECORD = '{"id":7}';
const PAGE = '<html>Welcome to our hotel. Please sign in.</html>';

test.each<[string, Pick<ApiRequest, 'answer' | 'size'>, rule: object, result: object]>([
  ['a record', {}, { body: RECORD }, { data: { id: 7 } }],
  ['a record without the sign of its end', {}, { body: RECORD, open: true }, { data: { id: 7 } }],
  ['half a record', {}, { body: RECORD, open: true, cutAfter: 4 }, { error: { status: 'TIMEOUT_ERROR' } }],
  ['a record that broke off', {}, { body: RECORD, cutAfter: 4 }, { error: { status: 'FETCH_ERROR' } }],
  ['nothing', {}, { status: 204 }, { error: { status: 'FETCH_ERROR' } }],
  [
    'nothing, after a silence',
    { answer: 'status' },
    { body: '', open: true },
    { error: { status: 'TIMEOUT_ERROR' } },
  ],
  ['nothing, where nothing is expected', { answer: 'status' }, { status: 204 }, { data: null }],
  ['a web page', { answer: 'status' }, { body: PAGE }, { error: { status: 'FETCH_ERROR' } }],
  ['a web page that ends the session', {}, { status: 401, body: PAGE }, { error: { status: 'FETCH_ERROR' } }],
  [
    'a web page that calls a message gone',
    {},
    { status: 404, body: PAGE },
    { error: { status: 'FETCH_ERROR' } },
  ],
  ['the end of the session', {}, { status: 401, body: '' }, { error: { status: 401 } }],
  [
    'a refusal',
    {},
    { status: 409, body: { code: 'Taken' } },
    { error: { status: 409, data: { code: 'Taken' } } },
  ],
  [
    'a file that looks whole, but is not',
    { answer: 'bytes' },
    { body: `${RECORD}\n${RECORD}`, cutAfter: 8 },
    { error: { status: 'FETCH_ERROR' } },
  ],
  [
    'a page instead of a file',
    { answer: 'bytes', size: 9000 },
    { body: PAGE },
    { error: { status: 'FETCH_ERROR' } },
  ],
  [
    'a page instead of a shorter file',
    { answer: 'bytes', size: 9 },
    { body: PAGE, headers: { 'content-type': 'text/html' } },
    { error: { status: 'FETCH_ERROR' } },
  ],
  [
    'a page that is the file',
    { answer: 'bytes', size: PAGE.length },
    { body: PAGE, headers: { 'content-type': 'text/html' } },
    { data: new TextEncoder().encode(PAGE) },
  ],
])('%s', async (_what, wish, rule, result) => {
  await service.dev('POST', '/rules', { path: '/v1/thing', status: 200, ...rule });
  const request = prepareRequest({ url: '/v1/thing', ...wish });
  const got = await sendRequest(request, { baseUrl: BASE_URL, prepareHeaders: () => {}, patienceMs: 300 });
  expect(got).toMatchObject(result);
});
