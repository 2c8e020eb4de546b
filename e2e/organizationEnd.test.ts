/*
 * Ends an organisation in the three ways that its security screen offers: a deletion with a date,
 * which the owner can take back, an immediate one, and the destruction of all data. Each way leads
 * from `openSecurity` through the owner's seed phrase to a last button. Around this, the tests add
 * a second account on the device, lose or hold answers, or close the page halfway. They then ask
 * the service for the states of sessions and look into the device's storage to see what is left.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { ACCOUNTS } from '../service/testing/client';
import { addAccount, comeBack, openBusiness, openProfile } from './accounts';
import { control, enterCredentials, getRequests, service, signIn } from './app';
import { findPlace, readTarget } from './touch';

const { phrase } = ACCOUNTS.olivia;

/**
 * Starts from the mailbox and opens the settings of the account on screen, so the owner has to be
 * the one signed in or added last.
 */
async function openSecurity(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Profile' }).click();
  await page.getByText('Settings', { exact: true }).click();
  await page.getByText('Business', { exact: true }).click();
  await page.getByText('Security', { exact: true }).last().click();
}

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click();
const typePhrase = (page: Page, words: string) => page.getByLabel('Master Seed Phrase').fill(words);

/**
 * Asks the service and not the device, so it shows whether a logout really arrived. A user without
 * sessions gives an empty list, which also counts as having no valid one.
 */
async function getSessionStates(userId: string): Promise<string[]> {
  const { sessions } = await control<{ sessions: { state: string }[] }>('GET', `/state?user=${userId}`);
  return sessions.map(({ state }) => state);
}

/**
 * The switch changes the name of the button from "Delete" to "Delete immediately", so the button
 * is looked up by the name that fits. Afterwards the page is at the step for the seed phrase.
 */
async function askToDelete(page: Page, { isImmediate = false } = {}): Promise<void> {
  await page.getByText('Your workspace will be soft-deleted').click();
  if (isImmediate) await page.getByRole('switch', { name: 'Delete immediately' }).click();
  await press(page, isImmediate ? 'Delete immediately' : 'Delete');
}

test('only the owner’s phrase ends the organisation, and she can bring it back', async () => {
  const page = await signIn('olivia');
  await openSecurity(page);
  await askToDelete(page);
  // The pressed button has gone, so the focus moves to the heading, which a screen reader announces.
  const readFocus = () => page.evaluate(() => document.activeElement?.textContent);
  await expect.poll(readFocus).toBe('Confirm deleting');
  await press(page, 'Delete');
  await page.getByText('Please enter your Seed Phrase').waitFor();
  await typePhrase(page, ACCOUNTS.adam.phrase);
  await press(page, 'Delete');
  await page.getByText('This Seed Phrase belongs to another account.').waitFor();
  // Adam's phrase is a valid one, but not the owner's. The page has to notice this before it sends
  // any request to delete.
  expect((await getRequests()).some(({ method }) => method === 'DELETE')).toBe(false);

  await typePhrase(page, phrase);
  await press(page, 'Delete');
  await page.getByText('Scheduled for deletion', { exact: true }).waitFor();
  await press(page, 'Restore organization');
  await page.getByText('Organization is restored').waitFor();
  await press(page, 'Go to Dashboard');
  await page.getByText('View domain').waitFor();
});

test('a double tap on one step presses nothing of the next', async () => {
  const page = await signIn('olivia');
  await openSecurity(page);
  await page.getByText('Your workspace will be soft-deleted').click();
  // The place is measured before the tap, because the button is gone afterwards.
  const { x, y, width, height } = await findPlace(page.getByRole('button', { name: 'Delete', exact: true }));
  // "Keep organization" appears at the same place.
  const finger = { x: x + width / 2, y: y + height - 4 };
  // The point is in the middle of the button's width and 4 pixels above its lower edge. With x 20,
  // y 600, width 320 and height 48 it would be 180, 644.
  await page.touchscreen.tap(finger.x, finger.y);
  await page.getByLabel('Master Seed Phrase').waitFor();
  // Read once the next step is on screen: an empty result means that a second tap at this point
  // would press nothing.
  expect(await readTarget(page, finger)).toBe('');
});

test('other accounts on the phone stay when the organisation is deleted immediately', async () => {
  const page = await signIn('bob');
  await openProfile(page, ACCOUNTS.bob.address);
  await addAccount(page, 'olivia');
  await openSecurity(page);
  await askToDelete(page, { isImmediate: true });
  await typePhrase(page, phrase);
  // The service deletes the organisation, but its answer is lost.
  await control('POST', '/rules', { method: 'DELETE', path: '/immediately', after: true, drop: true });
  await press(page, 'Delete immediately');
  await page.getByText('Your Workspace is deleted').waitFor();
  await press(page, 'Continue');
  // The mailbox appears instead of the sign-in, because Bob's account is still on the device.
  await page.getByRole('button', { name: 'Compose' }).waitFor();
  expect(await getSessionStates('u_bob')).toContain('valid');
});

/** The folders in which the device keeps downloaded files. */
const getCaches = (page: Page) =>
  page.evaluate(async () => {
    const root = await navigator.storage.getDirectory();
    // With `create`, a missing folder is made instead of causing an exception, so a device without
    // files gives an empty list.
    const caches = await root.getDirectoryHandle('caches', { create: true });
    const names: string[] = [];
    // The cast gives the handle a `keys` method in the types; it yields the names one after
    // another, asynchronously.
    for await (const name of (caches as unknown as { keys: () => AsyncIterable<string> }).keys()) {
      names.push(name);
    }
    return names;
  });

test('after a refused deletion all accounts stay signed in; a destruction removes all accounts and files', async () => {
  const page = await signIn('bob');
  await openProfile(page, ACCOUNTS.bob.address);
  await addAccount(page, 'olivia');
  await openSecurity(page);
  await page.getByText('Your Workspace will be deleted immediately').click();
  await typePhrase(page, phrase);
  // Only the first attempt is refused, so the second one below reaches the service without the
  // rule being removed.
  await control('POST', '/rules', { method: 'DELETE', path: '/destroy', status: 403, times: 1 });
  await press(page, 'Delete all data');
  // The button in the dialog has the same name as the one on the page that opened it, so the
  // search is limited to the dialog.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete all data' }).click();
  await page.getByText('Could not delete workspace data. Please try again.').waitFor();
  // Puts a folder among the caches as if a file had been downloaded. Without it, the check after
  // the destruction would pass even if nothing was removed.
  await page.evaluate(async () => {
    const root = await navigator.storage.getDirectory();
    const caches = await root.getDirectoryHandle('caches', { create: true });
    await caches.getDirectoryHandle('attachments', { create: true });
  });
  expect(await getCaches(page)).toContain('attachments');

  await press(page, 'Delete all data');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete all data' }).click();
  await page.getByText('Your Workspace is deleted').waitFor();
  // The files may go only after the message is on screen, so their absence is polled for.
  await expect.poll(() => getCaches(page)).not.toContain('attachments');
  await press(page, 'Sign in');
  await page.getByLabel('Email address').waitFor();
  // Bob's session has to end too, although he only shares the device with Olivia.
  await expect.poll(() => getSessionStates('u_bob')).not.toContain('valid');
});

/** Destroys the organisation with Bob also signed in on this device, while the service delays his logout. */
async function destroySlowly(): Promise<Page> {
  const page = await signIn('bob');
  await openProfile(page, ACCOUNTS.bob.address);
  await addAccount(page, 'olivia');
  await openSecurity(page);
  await page.getByText('Your Workspace will be deleted immediately').click();
  await typePhrase(page, phrase);
  // Set before the destruction starts, so that the logout is caught and stays open until a test
  // deletes the rule.
  await control('POST', '/rules', { path: '/auth/logout$', hold: true });
  await press(page, 'Delete all data');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete all data' }).click();
  // A status of null marks a request that has no answer yet. Waiting for it ensures that callers
  // go on while the logout is under way.
  const isAsked = async () =>
    (await getRequests()).some(({ path, status }) => path === '/v1/auth/logout' && status === null);
  await expect.poll(isAsked).toBe(true);
  return page;
}

test('all accounts of a destroyed organisation are signed out at once, and one that signs in again stays', async () => {
  const page = await destroySlowly();
  await page.getByText('Your Workspace is deleted').waitFor();
  // The accounts were removed on purpose, so the notice for sessions lost elsewhere must not
  // appear.
  expect(await page.getByText('was signed out').isVisible()).toBe(false);
  await press(page, 'Sign in');
  // Bob signs in again while his earlier logout is still held.
  await enterCredentials(page, 'bob');
  await press(page, 'Remind me later');
  // The old logout is completed only now and must not end Bob's new session. The message that
  // arrives below shows that his account still works.
  await control('DELETE', '/rules');
  await comeBack(page);
  await control('POST', '/messages', {
    to: 'bob',
    from: { name: 'Dana', address: 'dana@fox.example' },
    subject: 'Lunch?',
  });
  await page.getByText('Lunch?').waitFor();
});

test('no account is left when the application ends during the logout', async () => {
  const ended = await destroySlowly();
  await ended.close();
  // A new page in the same context has the same storage, so this is a restart on the same device.
  const page = await ended.context().newPage();
  await page.goto(service.url);
  // The logout is still held here, so the accounts must have left the device without waiting for
  // its answer.
  await page.getByLabel('Email address').waitFor();
  await control('DELETE', '/rules');
  await expect.poll(() => getSessionStates('u_bob')).not.toContain('valid');
});

test('no account is left after the next start when the application ended before the service’s answer', async () => {
  const ended = await signIn('bob');
  await openProfile(ended, ACCOUNTS.bob.address);
  await addAccount(ended, 'olivia');
  await openSecurity(ended);
  await ended.getByText('Your Workspace will be deleted immediately').click();
  await typePhrase(ended, phrase);
  // With `after`, the service carries out the destruction and then holds its answer, so the
  // application can't know the outcome when it is closed.
  await control('POST', '/rules', { method: 'DELETE', path: '/destroy$', after: true, hold: true });
  await press(ended, 'Delete all data');
  await ended.getByRole('alertdialog').getByRole('button', { name: 'Delete all data' }).click();
  // The end of Olivia's session shows that the service has done its part. Closing the page earlier
  // could stop the request before it took effect.
  await expect.poll(() => getSessionStates('u_olivia')).not.toContain('valid');
  await ended.close();

  const page = await ended.context().newPage();
  await page.goto(service.url);
  // The restarted application has to find out by itself that the destruction succeeded, and then
  // also sign out Bob.
  await page.getByText('Your Workspace is deleted').waitFor();
  await expect.poll(() => getSessionStates('u_bob')).not.toContain('valid');
});

test('an organisation that was restored here and deleted again elsewhere is not taken for restored', async () => {
  // Null takes the date away, which is how a restoration elsewhere looks to the page.
  const schedule = (deletionScheduledAt: string | null) =>
    control('POST', '/records', { kind: 'workspace', id: 'ws_1', set: { deletionScheduledAt } });
  // Noon in UTC falls on May 1 in time zones from twelve hours behind to less than twelve ahead,
  // which keeps the day in the last check the same there.
  const date = '2040-05-01T12:00:00.000Z';
  const page = await openBusiness('olivia', 'Security');
  await page.getByText('Danger zone').waitFor();
  await schedule(date);
  await press(page, 'Restore organization');
  await page.getByText('Organization is restored').waitFor();
  // The page has to see the organisation without a date once, because the second deletion has the same one.
  const answer = page.waitForResponse(/\/v1\/workspaces(\?|$)/);
  // The page has been waiting for the response since before this change, so a quick one can't be
  // missed. Its pattern accepts "/v1/workspaces" alone or with a query, but not a longer path.
  await schedule(null);
  // `finished` waits until the body has arrived too, as the response itself is reported earlier.
  await (await answer).finished();
  // Gives the page time to take in the answer without a date. If the date came back sooner, the
  // page might never notice that it had been gone.
  await page.evaluate(() => new Promise((rest) => requestIdleCallback(rest)));
  await schedule(date);
  await page.getByText('Access is available until May 1, 2040.').waitFor();
});
