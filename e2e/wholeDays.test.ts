/*
 * Three long tests drive the application as its users would, across sign-up, settings, letters,
 * locks and several accounts. The page is worked through its controls, while `window.vorlixDevice`
 * plays the part of the phone: back button, color scheme, app state, push messages and connection.
 * Letters arrive through `control`, and `service` acts and reads on an account's behalf without
 * the page. The order of steps is part of the tests, since something made early, such as the seed
 * phrase, an alias or a draft, is needed or looked for much later.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { ACCOUNTS } from '../service/testing/client';
import { addAccount, comeBack, openProfile } from './accounts';
import { control, getRequests, openApp, service, signIn } from './app';
import { tapAfterPaging } from './touch';

/**
 * Long stories across several areas of the application. Each step continues with what the steps before it left, which
 * finds faults that tests of one area miss.
 */

const PIN = '2468';

/**
 * Screens can lie over each other, so the last match is taken, which is the one latest in the
 * document. For a string, `exact` also respects case: "Log out" in the profile and "Log Out" in
 * the confirmation are different buttons. Playwright ignores `exact` for a regular expression.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();
/** The topmost message: a reply covers the message that it answers. */
const getLetter = (page: Page) => page.locator('iframe[title="Message"]').last().contentFrame();
const getEditor = (page: Page) => getLetter(page).locator('[contenteditable="true"]');

/**
 * The titles are pressed in turn, each on the screen that the one before has opened. The mailbox
 * must be showing at the start, because that is where the Profile button is looked for; callers
 * therefore go home first when needed.
 */
async function openSettings(page: Page, ...titles: (string | RegExp)[]): Promise<void> {
  await press(page, 'Profile');
  await press(page, 'Settings');
  for (const title of titles) await press(page, title);
}

/** Presses the phone's back button until the mailbox shows. */
async function goHome(page: Page): Promise<void> {
  const mailbox = page.getByRole('button', { name: 'Profile', exact: true });
  while (!(await mailbox.count())) {
    // The title is read before the press, so that the loop can wait for exactly this screen to go.
    // Without that wait, the next round could still see the old screen and press back once too
    // often.
    const title = await page.getByRole('heading').last().innerText();
    await page.evaluate(() => window.vorlixDevice?.pressBack());
    await page.getByRole('heading', { name: title, exact: true }).waitFor({ state: 'detached' });
  }
}

/**
 * Waiting for the title and for zero digits makes sure that the PIN goes into a new, empty field.
 * When a PIN is created it is asked for twice, and digits typed too early would land in the first
 * round.
 */
async function typePin(page: Page, title: string): Promise<void> {
  await page.getByRole('heading', { name: title }).waitFor();
  await page.getByLabel('0 of 4 digits').waitFor();
  await page.keyboard.type(PIN);
}

/**
 * Needs the PIN settings to be open. The last wait reads the choice from the settings button, so
 * the new lock time is in effect before a caller leaves the screen.
 */
async function lockAtOnce(page: Page): Promise<void> {
  await press(page, /^Lock time/);
  await page.getByRole('radio', { name: 'Immediately' }).click();
  await page.getByRole('button', { name: /Lock time.*Immediately/ }).waitFor();
}

/**
 * Reservation data in the schema.org vocabulary, put into a letter as JSON-LD. The reservation
 * number comes back in the test as the button "Confirmation: X7K2QP". The year 2099 keeps the
 * flight in the future whenever the test runs.
 */
const FLIGHT = {
  '@context': 'http://schema.org',
  '@type': 'FlightReservation',
  reservationNumber: 'X7K2QP',
  reservationFor: {
    '@type': 'Flight',
    flightNumber: '110',
    airline: { '@type': 'Airline', name: 'Sky Nord', iataCode: 'SN' },
    departureAirport: { '@type': 'Airport', name: 'Oslo', iataCode: 'OSL' },
    departureTime: '2099-06-01T20:15:00+02:00',
    arrivalAirport: { '@type': 'Airport', name: 'Berlin', iataCode: 'BER' },
    arrivalTime: '2099-06-01T22:00:00+02:00',
  },
};

test('a first day with the application survives a lock, a new password and a forgotten one', async () => {
  const page = await openApp();
  await press(page, 'Sign up');
  await page.getByLabel('Name').fill('Nora Field');
  await press(page, 'Submit');
  await page.getByLabel('Your mail address').fill('nora.field');
  await press(page, 'Submit');
  await page.getByLabel('Password', { exact: true }).fill('Meadow#1');
  await page.getByLabel('Confirm').fill('Meadow#1');
  await press(page, 'Continue');
  await press(page, "I understand Seed Phrase's importance");
  // Kept for the forgotten password near the end of the test, when this screen is long gone.
  const words = await page.getByRole('listitem').allInnerTexts();
  await press(page, 'Download & Proceed');
  await press(page, 'OK');
  await press(page, 'Skip');
  await press(page, 'Sign in Now');
  await typePin(page, 'Create a PIN code');
  await typePin(page, 'one more time');

  await openSettings(page, 'Addresses & Aliases', 'Create your first alias', /^Alias,/);
  await page.getByLabel('Username (publicly visible)').fill('Nora of the garden');
  await page.getByLabel('Alias email address').fill('nora.garden');
  await press(page, 'Create a new address');
  await page.getByRole('button', { name: /Nora of the garden/ }).waitFor();
  await press(page, 'Back');
  await press(page, 'Signatures');
  await press(page, 'Add new');
  await page.getByLabel('Name of signature').fill('Garden');
  await page.getByLabel('Signature', { exact: true }).fill('Among the beds');
  await press(page, /^Assign to alias/);
  await page.getByRole('checkbox', { name: /^Nora of the garden/ }).click();
  await press(page, 'Apply');
  await press(page, 'Save changes');
  await page.getByRole('button', { name: /^Garden/ }).waitFor();
  await press(page, 'Back');
  await press(page, /^Auto-reply/);
  await press(page, 'Set up auto-reply');
  await page.getByLabel('Auto-reply message').fill('Back in May.');
  // The phone turns dark while the page is open.
  await page.evaluate(() => window.vorlixDevice?.setColorScheme('dark'));
  await press(page, 'Save & activate');
  await page.getByRole('switch', { name: 'Send auto-reply', checked: true }).waitFor();
  await goHome(page);

  // The letter goes to the alias, not to the main address. The reply to it must therefore carry
  // "Among the beds", the signature that was assigned to this alias.
  await control('POST', '/messages', {
    to: 'nora.garden@vorlix.example',
    from: { name: 'Alice Hart', address: ACCOUNTS.alice.address },
    subject: 'My flight',
    v2v: true,
    html: `<p>See you there.</p><script type="application/ld+json">${JSON.stringify(FLIGHT)}</script>`,
  });
  // Used before and after the change of password: both times the PIN must be enough to open the
  // letter.
  const readSealedLetter = async () => {
    await page.getByText('My flight', { exact: true }).first().click();
    await typePin(page, 'Verify your identity');
    await getLetter(page).getByText('See you there.').waitFor();
    await page.getByRole('button', { name: 'Confirmation: X7K2QP' }).waitFor();
  };
  await readSealedLetter();
  await press(page, 'Reply');
  await getLetter(page).getByText('Among the beds').waitFor();
  await goHome(page);

  await openSettings(page, 'Privacy & Security', 'PIN & Biometrics');
  await lockAtOnce(page);
  await goHome(page);
  await press(page, 'Compose');
  await getEditor(page).click();
  await page.keyboard.type('Half a ');
  // The lock time is "Immediately", so coming back to the application asks for the PIN in the
  // middle of writing.
  await comeBack(page);
  await typePin(page, 'Enter PIN code');
  // Keys pressed while the dialog is still there would not reach the letter. Afterwards nothing is
  // clicked, so the focus and the cursor must have returned by themselves: "Half a " and "thought"
  // become "Half a thought".
  await page.getByRole('dialog', { name: 'Enter PIN code' }).waitFor({ state: 'detached' });
  await page.keyboard.type('thought');
  await getLetter(page).getByText('Half a thought').waitFor();
  // The letter is closed without being sent. Its text is looked for under Drafts at the end of the
  // test.
  await press(page, 'Close');

  await openSettings(page, 'Account', 'Change password');
  const sheet = page.getByRole('dialog', { name: 'Change password' });
  await sheet.getByLabel('Current password').fill('Meadow#1');
  await sheet.getByLabel('New password').fill('Valley#22');
  await sheet.getByLabel('New password').press('Enter');
  await press(page, 'OK');
  await goHome(page);
  await readSealedLetter();
  await goHome(page);
  await press(page, 'Profile');
  await press(page, 'Log out');
  await press(page, 'Log Out');

  // The closing sheet has a label with the same words, so the field is found by its role.
  await page.getByRole('textbox', { name: 'Email address' }).fill('nora.field');
  await page.keyboard.press('Enter');
  await press(page, 'Forgot password?');
  await page.getByRole('radio', { name: 'Seed phrase' }).click();
  await press(page, 'Choose');
  // An item's text may have several lines, of which the last is the word: "1\nriver" gives
  // "river", and an item of a single line stays as it is.
  await page.getByLabel('Your Seed Phrase').fill(words.map((word) => word.split('\n').at(-1)).join(' '));
  await press(page, 'Submit');
  await page.getByLabel('Password', { exact: true }).fill('Summit#33');
  await page.getByLabel('Confirm').fill('Summit#33');
  await press(page, 'Set password');
  await press(page, 'Sign in now!');
  await page.getByLabel('Email address').last().press('Enter');
  await page.getByLabel('Your password').fill('Summit#33');
  await page.keyboard.press('Enter');
  await press(page, 'Remind me later');

  // After the reset the letter asks for a password where it asked for the PIN before. It was
  // received under the first password and must open with the third.
  await page.getByText('My flight', { exact: true }).first().click();
  await page.getByLabel('Password', { exact: true }).fill('Summit#33');
  await press(page, 'Submit');
  await getLetter(page).getByText('See you there.').waitFor();
  await goHome(page);
  // From here on the test looks for what was made before the password was changed and reset: the
  // draft, the auto-reply, and the signature with its alias.
  await page.getByRole('tab', { name: /Drafts/ }).click();
  await page.getByText(/^Half a thought/).waitFor();
  await openSettings(page, /^Auto-reply On/);
  await page.getByText('Back in May.').waitFor();
  await press(page, 'Back');
  await press(page, 'Signatures');
  await page
    .getByRole('button', { name: /^Garden/ })
    .getByText('nora.garden@vorlix.example')
    .waitFor();
});

test('two people share a phone, and neither loses a letter to the other', async () => {
  const page = await signIn('olivia');
  await openProfile(page, ACCOUNTS.olivia.address);
  await addAccount(page, 'alice');
  await openSettings(page, 'Privacy & Security', 'PIN & Biometrics');
  await page.getByRole('switch', { name: 'PIN Code' }).click();
  await typePin(page, 'Create a PIN code');
  await typePin(page, 'one more time');
  await lockAtOnce(page);
  await goHome(page);

  await press(page, 'Compose');
  await page.getByLabel('Subject').fill('Alice was here');
  // The application leaves the screen while Alice's letter is open and unsent. The drafts are
  // compared further down to see that it was kept, and kept for her.
  await page.evaluate(() => window.vorlixDevice?.setAppState('background'));
  const letter = await control<{ uid: number; mailbox: string }>('POST', '/messages', {
    to: ACCOUNTS.olivia.address,
    from: { name: 'Zoe', address: 'zoe@example.com' },
    subject: 'The keys of the boat',
    html: '<p>On the hook</p>',
  });
  // `userId` names the account that the push message is for, which is not the one in use. The
  // number of the letter is sent as text.
  const data = { type: 'email', mailbox: letter.mailbox, id: String(letter.uid), userId: 'u_olivia' };
  // The function runs in the page and can't see the variables of the test, so the data is handed
  // over as an argument.
  await page.evaluate((sent) => {
    window.vorlixDevice?.setPush({ token: 'token-1', permission: 'granted' });
    window.vorlixDevice?.deliverPush({ data: sent });
  }, data);
  await expect.poll(() => page.evaluate(() => window.vorlixDevice?.notifications.length)).toBe(1);
  await page.evaluate(() => {
    const [notification] = window.vorlixDevice?.notifications ?? [];
    // The notification is pressed before the application becomes active. The lock comes first, and
    // only after the PIN does Olivia's letter open.
    window.vorlixDevice?.pressNotification(notification?.id ?? '');
    window.vorlixDevice?.setAppState('active');
  });
  await typePin(page, 'Enter PIN code');
  await getLetter(page).getByText('On the hook').waitFor();

  // Both are needed: the first cuts the page's network, the second tells the application what the
  // phone reports about its connection.
  const setOnline = async (isOnline: boolean) => {
    await page.context().setOffline(!isOnline);
    await page.evaluate((now) => window.vorlixDevice?.setOnline(now), isOnline);
  };
  await setOnline(false);
  await press(page, 'Reply');
  await getEditor(page).click();
  await page.keyboard.type('I have them.');
  await press(page, 'Send');
  await page.getByText('No connection. Your message is in Drafts.').waitFor();
  await goHome(page);
  await openProfile(page, ACCOUNTS.olivia.address);
  await press(page, 'Log out');
  await press(page, 'Log Out');
  // Logging out now would lose the reply that has not reached the service, so the application must
  // ask. Cancelling keeps the account, and the reply can be delivered once the phone is online.
  await page.getByRole('alertdialog', { name: 'Unsaved messages' }).waitFor();
  await press(page, 'Cancel');
  await setOnline(true);

  // Asks the service, not the page, because a draft shown on the screen might exist on the phone
  // alone.
  const readDrafts = async (login: 'alice' | 'olivia') => {
    const { body } = await (await service.signedIn(login)).get(`/v1/mailboxes/${login}-drafts/messages`);
    return (body.results as { subject: string }[]).map(({ subject }) => subject);
  };
  // Exactly one draft is expected for Olivia, so a reply saved twice would fail here. Alice's list
  // is only searched, as it may hold other drafts.
  await expect.poll(() => readDrafts('olivia')).toEqual(['Re: The keys of the boat']);
  expect(await readDrafts('alice')).toContain('Alice was here');
  await openProfile(page, ACCOUNTS.olivia.address);
  await press(page, 'Log out');
  await press(page, 'Log Out');
  await page.getByText('Key handover').waitFor();
  await page.getByRole('tab', { name: /Drafts/ }).click();
  await tapAfterPaging(page, page.getByText('Alice was here'));
  await page.getByRole('heading', { name: 'Alice was here' }).waitFor();

  // For `/v1/mailboxes/alice-drafts/messages` the owner is `alice`, and the request must have been
  // made as `u_alice`. Paths without such a mailbox give no owner and are left out.
  const strays = (await getRequests()).filter(({ path, headers }) => {
    const owner = path.match(/^\/v1\/mailboxes\/(alice|olivia)-/)?.[1];
    return owner && headers['x-user-id'] !== `u_${owner}`;
  });
  expect(strays).toEqual([]);
});

test('a letter leaves with the name and address that the user gets while writing it', async () => {
  const page = await signIn('mia');
  await press(page, 'Compose');
  await page.getByLabel('Subject').fill('Minutes');
  const owner = await service.signedIn('olivia');
  // Olivia changes Mia's name and username while Mia's letter is open. The next step waits until
  // the sender shown in the letter has followed, so that sending can't overtake the change.
  await owner.send('PATCH', '/v1/members/u_mia', { body: { fullName: 'Mia Berg', username: 'mia.berg' } });
  await page.getByRole('button', { name: 'From Mia Berg' }).waitFor();
  await press(page, 'To');
  await page.getByRole('textbox', { name: 'To', exact: true }).fill(ACCOUNTS.olivia.address);
  await page.keyboard.press('Enter');
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  // Moves the service's time forward by 71 seconds, so the test needn't wait that long before it
  // looks for the letter.
  await control('POST', '/time', { addMs: 71_000 });
  // Gives undefined for an empty inbox, or another letter until the new one is first; in both
  // cases the poll simply tries again.
  const readInbox = async () => (await owner.get('/v1/mailboxes/olivia-inbox/messages')).body.results[0];
  await expect
    .poll(readInbox)
    .toMatchObject({ subject: 'Minutes', from: { name: 'Mia Berg', address: 'mia.berg@acme.example' } });
});
