import { afterAll, beforeEach } from 'vitest';
import { startTestService, type TestService } from './client';

/** One service for a file of tests; each test finds the demo accounts as they were at the start. */
export async function startFreshService(world: object = {}): Promise<TestService> {
  const service = await startTestService();
  afterAll(() => service.close());
  beforeEach(() => service.dev('POST', '/reset', world));
  return service;
}
