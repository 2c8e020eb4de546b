import { afterAll, beforeEach } from 'vitest';
import { startTestService, type TestService } from './client';

/** Starts one service for a file of tests. Before each test it restores the demo accounts. */
export async function startFreshService(world: object = {}): Promise<TestService> {
  const service = await startTestService();
  afterAll(() => service.close());
  beforeEach(() => service.dev('POST', '/reset', world));
  return service;
}
