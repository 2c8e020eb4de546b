import { configureStore } from '@reduxjs/toolkit';
import { createApi } from '@reduxjs/toolkit/query';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

const service = await vi.hoisted(async () => {
  const { startScriptedService } = await import('../testing/scriptedService');
  return startScriptedService();
});

import { createApiBaseQuery } from './apiBaseQuery';

const api = createApi({
  baseQuery: createApiBaseQuery,
  endpoints: (build) => ({
    read: build.query<unknown, void>({ query: () => '/v1/thing', extraOptions: { maxRetries: 2 } }),
  }),
});

function createStore() {
  return configureStore({
    reducer: {
      api: api.reducer,
      user: () => ({ activeUserId: 'u1', token: 'null', accounts: [] }),
    },
    middleware: (defaults) => defaults().concat(api.middleware),
  });
}

beforeEach(() => {
  service.requests.length = 0;
  service.answer = () => ({});
});
afterAll(() => service.close());

test('names the active account and nothing else', async () => {
  service.answer = () => ({ body: { done: true } });
  const result = await createStore().dispatch(api.endpoints.read.initiate());
  expect(result.data).toEqual({ done: true });
  expect(service.requests[0]?.headers).toMatchObject({ 'x-user-id': 'u1' });
  expect(service.requests[0]?.headers).not.toHaveProperty('authorization');
});
