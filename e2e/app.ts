/**
 * Tests of the application as a person uses it: in Chromium, against the local service.
 *
 *     npm run e2e              runs them all
 *     npm run e2e -- inbox     runs the files whose names hold "inbox"
 *
 * A test opens the application on a fresh phone and finds things by the texts and roles that a person sees:
 *
 *     test('a letter shows as soon as it arrives', async () => {
 *       const page = await openApp();
 *       await control('POST', '/messages', { to: 'alice', from: DANA, subject: 'Lunch?' });
 *       await page.getByText('Lunch?').waitFor();
 *     });
 *
 * Nothing sleeps for a fixed time: clicks wait for what they click on, `waitFor()` until a thing shows, and
 * `expect.poll(…)` until a value is right. What happens to the phone goes through `window.vorlixDevice`:
 *
 *     await page.evaluate(() => window.vorlixDevice?.setAppState('background'));
 *
 * Every file has a service of its own, seeded anew for each test; `service.signedIn('bob')` is somebody else's
 * client. A failed test leaves a picture of its page in `.build/failures/`.
 */
import type { BrowserContextOptions } from 'playwright-core';
import { afterAll, beforeAll, beforeEach } from 'vitest';
import type { Exchange } from '../service/http/requestLog';
import { startTestService, type TestService } from '../service/testing/client';
import { openPage } from './browser';

export let service: TestService;
beforeAll(async () => {
  service = await startTestService({ webDir: '.build/app' });
});
beforeEach(() => control('POST', '/reset', {}));
afterAll(() => service.close());

/** `options` are the browser's own, such as `{ colorScheme: 'dark' }`. */
export const openApp = (options?: BrowserContextOptions) => openPage(service.url, options);

/** The service's controls for tests: its rules, clock, events, codes and letters. */
export async function control<Result>(method: string, path: string, body?: object): Promise<Result> {
  const answer = await service.dev(method, path, body);
  if (answer.status !== 200) {
    throw new Error(`${method} /dev${path} answered ${answer.status}: ${JSON.stringify(answer.body)}`);
  }
  return answer.body;
}

/** What the application has asked of the service since the test began, oldest first. */
export const getRequests = () => control<Exchange[]>('GET', '/requests');
