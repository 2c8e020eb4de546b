/**
 * Tests of the application as a person uses it: in Chromium, against the local service.
 *
 *     npm run e2e              runs them all
 *     npm run e2e -- inbox     runs the files whose names hold "inbox"
 *
 * A test opens the application on a fresh phone (`signIn` for an account's mail, `openApp` for what comes before it)
 * and finds things by the texts and roles that a person sees:
 *
 *     test('a message shows as soon as it arrives', async () => {
 *       const page = await signIn('alice');
 *       await control('POST', '/messages', { to: 'alice', from: DANA, subject: 'Lunch?' });
 *       await page.getByText('Lunch?').waitFor();
 *     });
 *
 * Nothing sleeps for a fixed time: clicks wait for what they click on, `waitFor()` until a thing shows, and
 * `expect.poll(…)` until a value is right. What happens to the phone goes through `window.vorlixDevice`:
 *
 *     await page.evaluate(() => window.vorlixDevice?.setAppState('background'));
 *
 * Every file has a service of its own, seeded anew for each test; `service.signedIn('bob')` is another user's
 * client. A failed test leaves a picture of its page in `.build/failures/`.
 */
import type { BrowserContextOptions, Page } from 'playwright-core';
import { afterAll, beforeAll, beforeEach } from 'vitest';
import type { Exchange } from '../service/http/requestLog';
import { ACCOUNTS, type Login, startTestService, type TestService } from '../service/testing/client';
import { openPage } from './browser';

export let service: TestService;
beforeAll(async () => {
  service = await startTestService({ webDir: '.build/app' });
});
beforeEach(() => control('POST', '/reset', {}));
afterAll(() => service?.close());

/** `options` are Playwright's options for a browser context, such as `{ colorScheme: 'dark' }`. */
export const openApp = (options?: BrowserContextOptions) => openPage(service.url, options);

/** Types an account's address and password into the first screen of the application. */
export async function enterCredentials(page: Page, login: Login): Promise<void> {
  const { address, password } = ACCOUNTS[login];
  await page.getByLabel('Email address').fill(address);
  await page.keyboard.press('Enter');
  await page.getByLabel('Your password').fill(password);
  await page.keyboard.press('Enter');
}

/** Signs in without an app lock. The account's mail is on screen then. */
export async function signIn(login: Login, options?: BrowserContextOptions): Promise<Page> {
  const noLock = { name: 'default/security_data', value: '{"isSecurityOptional":true}' };
  const origins = [{ origin: service.url, localStorage: [noLock] }];
  const page = await openApp({ ...options, storageState: { cookies: [], origins } });
  await enterCredentials(page, login);
  await page.getByLabel('Your password').waitFor({ state: 'detached' });
  return page;
}

/** Calls the service's controls for tests: its rules, clock, events, codes and messages. */
export async function control<Result>(method: string, path: string, body?: object): Promise<Result> {
  const answer = await service.dev(method, path, body);
  if (answer.status !== 200) {
    throw new Error(`${method} /dev${path} answered ${answer.status}: ${JSON.stringify(answer.body)}`);
  }
  return answer.body;
}

/** The application's requests since the test began, oldest first. */
export const getRequests = () => control<Exchange[]>('GET', '/requests');

/** How many of them went to paths with this end. */
export const countRequests = async (path: string) =>
  (await getRequests()).filter((request) => request.path.endsWith(path)).length;

/**
 * The service carries out the next such request, but its answer is lost. The application has to find out the result by
 * itself.
 */
export const loseNextAnswer = (path: string) =>
  control('POST', '/rules', { path, times: 1, after: true, drop: true });
