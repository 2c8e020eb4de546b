/*
 * Drives the page of active sessions in a browser and compares what it shows with the states that
 * the service keeps for the same user. The tests sign in as alice and reach the page through the
 * settings. Rules sent to the service make it fail a logout or lose its answer, and a second
 * signed-in client plays another device that ends a session behind the page's back.
 */
import { describe, expect, test } from 'vitest';
import { control, service, signIn } from './app';
import { openSettings } from './settings';

describe('active sessions', () => {
  // Sorted, because the tests care how many sessions are in a state, not in which order the
  // service lists them: 'ended' comes before 'valid'.
  const getStates = async () => {
    const { sessions } = await control<{ sessions: { state: string }[] }>('GET', '/state?user=u_alice');
    return sessions.map(({ state }) => state).sort();
  };

  test('end one by one or all at once, except for this one', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Active sessions');
    await page.getByRole('button', { name: 'Edit' }).click();
    await page.getByRole('button', { name: 'End Tab 9 session' }).click();
    await page.getByRole('button', { name: 'End Session', exact: true }).click();
    await page.getByText('Session has been ended').waitFor();
    await page.getByRole('button', { name: 'OK' }).click();
    expect(await getStates()).toEqual(['ended', 'valid', 'valid']);
    await page.getByText('Tab 9').waitFor({ state: 'detached' });

    // The service ends the sessions, but its answer is lost.
    await control('POST', '/rules', { path: '/v1/auth/logout', after: true, drop: true });
    await page.getByText('End all other sessions').click();
    await page.getByRole('button', { name: 'End All', exact: true }).click();
    await page.getByText('All other sessions have been ended').waitFor();
    await page.getByRole('button', { name: 'OK' }).click();
    // One more session has ended although its answer was dropped; the one still valid is this
    // page's own.
    expect(await getStates()).toEqual(['ended', 'ended', 'valid']);
    await page.getByText('Other active sessions').waitFor({ state: 'detached' });
    await page.getByRole('button', { name: 'Edit' }).waitFor({ state: 'detached' });
  });

  test('are up to date when the user comes back to the application', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Active sessions');
    await page.getByText('Tab 9').waitFor();
    await page.evaluate(() => window.vorlixDevice?.setAppState('background'));
    // The session has to end between 'background' and 'active', so that the return is what makes
    // the page catch up.
    const elsewhere = await service.signedIn('alice');
    const { sessions } = (await elsewhere.get('/v1/auth/sessions')).body;
    // Searches the whole session as JSON text, so it doesn't matter which field holds the label.
    const ended = sessions.filter((session: object) => JSON.stringify(session).includes('Tab 9'));
    await elsewhere.post('/v1/auth/logout', { sessions: ended.map(({ id }: { id: string }) => id) });
    await page.evaluate(() => window.vorlixDevice?.setAppState('active'));
    await page.getByText('Tab 9').waitFor({ state: 'detached' });
  });

  test('show their details, where one can be ended and this device logged out', async () => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'Active sessions');
    await page.getByRole('button', { name: /Tab 9/ }).click();
    const sheet = page.getByRole('dialog', { name: 'Tab 9' });
    await sheet.getByText('Android 14').waitFor();
    // Limited to one time, so that it fails the ending of Tab 9 but lets the later "Log out"
    // through. This is why one session is 'ended' at the end: the refused request ended nothing.
    await control('POST', '/rules', { path: '/v1/auth/logout', times: 1, status: 500 });
    await sheet.getByText('End session').click();
    await page.getByRole('button', { name: 'End Session', exact: true }).click();
    await page.getByText('Failed to end session. Please try again.').waitFor();
    await page.getByRole('button', { name: 'OK' }).click();
    await page.getByRole('button', { name: /online/ }).click();
    await page.getByText('This is your current device.').waitFor();
    await page.getByRole('dialog').getByText('Log out').click();
    await page.getByLabel('Email address').waitFor();
    expect(await getStates()).toEqual(['ended', 'valid', 'valid']);
  });
});
