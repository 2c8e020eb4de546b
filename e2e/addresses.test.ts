/*
 * Tests the settings for aliases, hide-my-email addresses, signatures and the auto-reply, by using
 * the page as a person would and then asking the service what it has stored. Small helpers open a
 * settings page and fill its form but leave the sending to the test, so that a test can first set
 * a rule that holds, drops or refuses the request. A second session from `service.signedIn` plays
 * another device of the same account, or reads the mail of the other side. Many steps wait for a
 * sheet to disappear before the next press, because the same button names occur on several layers.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { ACCOUNTS } from '../service/testing/client';
import { control, enterCredentials, getRequests, service, signIn } from './app';
import { findNameless } from './nameless';
import { findPlace } from './touch';

/**
 * Playwright ignores `exact` for a regular expression, so patterns carry their own `^` where the
 * start of the name matters.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();

/**
 * The name of a row may go on after its title, for instance with a summary, so the start of it is
 * enough.
 */
async function openSettings(page: Page, title: string): Promise<void> {
  await press(page, 'Profile');
  await press(page, 'Settings');
  await press(page, new RegExp(`^${title}`));
}

/**
 * Waits for the list of settings between the two presses. Otherwise the second "Back" could hit
 * the page that is just closing.
 */
async function leaveSettings(page: Page): Promise<void> {
  await press(page, 'Back');
  await page.getByRole('heading', { name: 'Settings', exact: true }).waitFor();
  await press(page, 'Back');
  await page.getByRole('button', { name: 'Profile', exact: true }).waitFor();
}

/**
 * Stops before the alias is created. The button that creates it has the same name as the one that
 * opens the form, so callers press "Create a new address" once more.
 */
async function fillAlias(page: Page): Promise<void> {
  await press(page, 'Create a new address');
  await press(page, /^Alias,/);
  await page.getByLabel('Username (publicly visible)').fill('Alice of the garden');
  await page.getByLabel('Alias email address').fill('alice.garden');
  await page.getByLabel('Description').fill('For the beds');
}

/**
 * The text has two lines and an ampersand, so it also shows whether line breaks and special
 * characters survive on the way into a letter.
 */
async function fillSignature(page: Page): Promise<void> {
  await press(page, 'Add new');
  await page.getByLabel('Name of signature').fill('Garden');
  await page.getByLabel('Signature', { exact: true }).fill('Among the beds,\nAlice & Co');
}

async function fillAutoReply(page: Page): Promise<void> {
  await press(page, 'Set up auto-reply');
  await page.getByLabel('Auto-reply message').fill('Back in May.');
}

/**
 * The letter is rendered in a frame of its own, which locators of the page don't look into.
 */
const getLetter = (page: Page) => page.locator('iframe[title="Message"]').first().contentFrame();

/**
 * Asks the service in a separate session, so the account on screen stays as it is. The tests take
 * the first result as the newest message.
 */
const getInbox = async (login: 'alice' | 'bob') => {
  const { body } = await (await service.signedIn(login)).get(`/v1/mailboxes/${login}-inbox/messages`);
  return body.results as { subject: string; from: { name: string; address: string } }[];
};

test('sealed mail to a new alias is answered from it, with its name and its signature', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'Addresses & Aliases');
  await fillAlias(page);
  await press(page, 'Create a new address');
  await page.getByText('New alias has been created').waitFor();
  await press(page, /Alice of the garden/);
  await page.getByText('For the beds').waitFor();
  await press(page, 'Back');
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await press(page, 'Back');
  await press(page, 'Signatures');
  await fillSignature(page);
  await press(page, /^Assign to alias/);
  await page.getByRole('checkbox', { name: /^Alice of the garden/ }).click();
  await press(page, 'Apply');
  await press(page, 'Save changes');
  // The list must show the alias on the signature itself, which proves that the assignment was
  // saved and not just ticked.
  await page
    .getByRole('button', { name: /^Garden/ })
    .getByText('alice.garden@vorlix.example')
    .waitFor();
  await leaveSettings(page);

  await control('POST', '/messages', {
    to: 'alice.garden@vorlix.example',
    from: { name: 'Bob Stone', address: ACCOUNTS.bob.address },
    subject: 'Tomatoes',
    html: '<p>The key is under the pot.</p>',
    v2v: true,
  });
  await page.getByText('Tomatoes', { exact: true }).first().click();
  await page.getByLabel('Password', { exact: true }).fill(ACCOUNTS.alice.password);
  await press(page, 'Submit');
  await getLetter(page).getByText('The key is under the pot.').waitFor();
  await press(page, 'Reply');
  // The text of the reply is in one of the page's frames. Reading them all spares the test from
  // knowing which one.
  const readFrames = () => Promise.all(page.frames().map((frame) => frame.locator('body').innerText()));
  await expect.poll(async () => (await readFrames()).join()).toContain('Alice & Co');
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  // Moves the service's time forward by 71 seconds instead of waiting, before the reply is looked
  // for in Bob's inbox.
  await control('POST', '/time', { addMs: 71_000 });
  await expect
    .poll(async () => (await getInbox('bob'))[0])
    .toMatchObject({
      subject: 'Re: Tomatoes',
      encrypted: true,
      from: { name: 'Alice of the garden', address: 'alice.garden@vorlix.example' },
    });
});

test('a hide-my-email address receives until it is switched off, and goes for good', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'Hide My Email');
  await press(page, 'Create a new address');
  await page.getByLabel('Account password').fill(ACCOUNTS.alice.password);
  await press(page, 'Submit');
  await page.getByLabel('Label (optional)').fill('Boats');
  // The part after the label is made up by the application, so the address has to be read from the
  // screen: "Boats" gives "boats-", ten letters or digits, and the domain.
  const address = await page.getByText(/^boats-[a-z0-9]{10}@vorlix\.example$/).innerText();
  await press(page, 'Create');
  // Alice already has one such address, so the new one makes two. After the deletion below the
  // count is back to one.
  await page.getByText('2/10 used').waitFor();
  // Returns the whole response, because the test needs the status both when the message is
  // accepted and when it is refused.
  const write = () =>
    service.dev('POST', '/messages', {
      to: address,
      from: { name: 'Harbour', address: 'shop@harbour.example' },
      subject: 'Sails',
      text: '',
    });
  expect((await write()).status).toBe(200);

  // The name of the row may start with the address or contain the label. The `^` belongs to the
  // first alternative only.
  await press(page, new RegExp(`^${address}|Boats`));
  await page.getByRole('switch', { name: 'Status' }).click();
  await press(page, 'Done');
  await page.getByText('Hide-my-email has been updated').waitFor();
  expect((await write()).status).not.toBe(200);

  await press(page, new RegExp(`^${address}|Boats`));
  await press(page, 'Delete');
  // The sheet behind has a "Delete" button too, so the search is limited to the confirmation.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
  await page.getByText('1/10 used').waitFor();
  await expect.poll(() => page.getByText(address).count()).toBe(0);
});

test.each([
  [
    'a hide-my-email address',
    'Hide My Email',
    /^shoppi/,
    'Delete',
    '/v1/addresses/',
    'The address is deleted for good',
  ],
  ['a signature', 'Signatures', /^Work/, 'Delete signature', '/v1/signatures/', 'Signature deleted'],
])('a second tap after half a second doesn’t confirm the deletion of %s', async (...row) => {
  // The first entry of the row is only for the title of the test. `path` recognises the request
  // that deletes, and `told` is the message that follows it.
  const [, title, listed, button, path, told] = row;
  const page = await signIn('alice');
  await openSettings(page, title);
  await press(page, listed);
  const opener = page.getByRole('button', { name: button, exact: true });
  // The place is measured once and used for both taps, so the scrolling must be over before that.
  await opener.scrollIntoViewIfNeeded();
  // The "Delete" button of the confirmation appears at the same place.
  const { x, y, width, height } = await findPlace(opener);
  // Taps at fixed coordinates, whatever lies there, where a click on a locator would look for its
  // element again. With x 20, y 600, width 350 and height 48 this is the point 195, 644, four
  // pixels above the lower edge.
  const tap = () => page.touchscreen.tap(x + width / 2, y + height - 4);
  await tap();
  await page.waitForTimeout(500);
  await tap();
  // Works only if the confirmation is still open. Had the second tap confirmed, its button would
  // be gone.
  await press(page, 'Delete');
  const isDeletion = (asked: { method: string; path: string }) =>
    asked.method === 'DELETE' && asked.path.startsWith(path);
  // The deliberate press leads to exactly one deletion.
  await expect.poll(async () => (await getRequests()).filter(isDeletion).length).toBe(1);
  await page.getByText(told).waitFor();
});

test('senders get the auto-reply until it is switched off', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'Auto-reply');
  await fillAutoReply(page);
  await press(page, /^Stop at/);
  // No day is chosen, so the picker's own proposal becomes the end.
  await press(page, 'Set date');
  await press(page, 'Save & activate');
  await page.getByRole('switch', { name: 'Send auto-reply', checked: true }).waitFor();

  const write = (login: 'bob' | 'carol') =>
    control('POST', '/messages', {
      to: 'alice',
      from: { name: login, address: ACCOUNTS[login].address },
      subject: 'Lunch?',
      text: '',
    });
  await write('bob');
  // Read once without polling: the reply must be in Bob's inbox by the time the service has
  // answered `write`.
  expect((await getInbox('bob'))[0]).toMatchObject({ subject: 'Autoreply', intro: 'Back in May.' });

  await page.getByRole('switch', { name: 'Send auto-reply' }).click();
  // Activating sent a PUT as well, so the last one is the one that switches off.
  const saved = async () => (await getRequests()).filter(({ method }) => method === 'PUT').at(-1)?.body;
  // Switching off must not lose the last day. The pattern just asks for a date with a time, as in
  // "2027-03-28T21:59:59.999Z".
  await expect.poll(saved).toMatchObject({ enabled: false, end: expect.stringMatching(/T/) });
});

/**
 * The link exists only in the HTML. If the application built the HTML anew from the plain text,
 * the link would be lost and the comparison would fail.
 */
const HTML = '<p>Back <a href="https://may.example">in May</a>.</p>';

/**
 * Stores an auto-reply straight in the service, as another device would. Null for `start` or `end`
 * leaves that side of the period open.
 */
async function saveReply(start: string | null, end: string | null, enabled = true): Promise<void> {
  const alice = await service.signedIn('alice');
  const reply = { enabled, subject: 'Away', text: 'Back in May.', html: HTML };
  await alice.send('PUT', '/v1/autoreplies', { body: { ...reply, start, end, addresses: [] } });
}

test('the page doesn’t say "none" when the auto-reply fails to load', async () => {
  await saveReply(null, null);
  // Has no `times`, so attempts that the application repeats by itself fail as well, until the
  // rule is deleted.
  await control('POST', '/rules', { path: '/v1/autoreplies', drop: true });
  const page = await signIn('alice');
  await openSettings(page, 'Auto-reply');
  const retry = page.getByRole('button', { name: 'Try again' });
  await retry.waitFor();
  expect(await page.getByRole('button', { name: 'Set up auto-reply' }).count()).toBe(0);
  await control('DELETE', '/rules');
  await retry.click();
  await page.getByText('Back in May.').waitFor();
});

test.each([
  ['Addresses & Aliases', 'Create your first alias', 'news@vorlix.example'],
  ['Hide My Email', 'Create a new address', 'Shopping'],
  ['Signatures', 'Add new', 'Work'],
])('the list of “%s” isn’t shown as empty when it fails to load', async (title, create, listed) => {
  // The pattern covers both lists, and the high count outlasts repeated attempts by the
  // application.
  await control('POST', '/rules', { path: '/v1/(addresses|signatures)', status: 503, times: 1000 });
  const page = await signIn('alice');
  await openSettings(page, title);
  await page.getByText('Couldn’t load the data. Check your connection and try again.').waitFor();
  // An offer to create the first entry would tell the user that there are none, although they just
  // couldn't be loaded.
  expect(await page.getByRole('button', { name: create }).count()).toBe(0);
  await control('DELETE', '/rules');
  await press(page, 'Try again');
  await page.getByText(listed, { exact: true }).first().waitFor();
  // Once the list has loaded, the button for a new entry has to be there again.
  await page.getByRole('button', { name: /^(Create a new address|Add new)$/ }).waitFor();
});

test('for another absence the user chooses new days, and keeps the text that another device has written', async () => {
  await saveReply('2020-04-01T10:00:00.000Z', '2020-05-01T10:00:00.000Z');
  const page = await signIn('alice');
  await openSettings(page, 'Auto-reply');
  await press(page, 'Edit auto-reply');
  await press(page, /^Start from/);
  await press(page, 'Next month');
  // The space after the number keeps 5 apart from days such as 15 or 25, and from names that
  // merely begin with a 5, such as "50".
  await press(page, /^5 /);
  await press(page, 'Set date');
  // The old end in 2020 lies before the new start, so it must be gone from the form and not be
  // sent along. The service then gets null for it.
  await page.getByRole('button', { name: /^Stop at.*Optional/ }).waitFor();
  await press(page, 'Save changes');
  const saved = async () => (await getRequests()).filter(({ method }) => method === 'PUT').at(-1)?.body;
  await expect.poll(saved).toMatchObject({ html: HTML, text: 'Back in May.', end: null });
});

// At nine in the evening on the 27th the UTC date differs by zone: Kiritimati is 14 hours ahead,
// so it is 07:00 on the 27th, and Pago Pago is 11 behind, so it is 08:00 on the 28th. In Berlin
// summer time begins on that 28th, so the day has 23 hours: it starts at 23:00 UTC the evening
// before and ends just before 22:00 UTC.
test.each([
  ['Pacific/Kiritimati', '2027-03-27T07:00Z', '2027-03-27T10:00:00.000Z', '2027-03-28T09:59:59.999Z'],
  ['Pacific/Pago_Pago', '2027-03-28T08:00Z', '2027-03-28T11:00:00.000Z', '2027-03-29T10:59:59.999Z'],
  ['Europe/Berlin', '2027-03-27T20:00Z', '2027-03-27T23:00:00.000Z', '2027-03-28T21:59:59.999Z'],
])('in %s, the reply for the 28th, set at nine the evening before, covers that whole day', async (...row) => {
  const [timezoneId, evening, start, end] = row;
  const page = await signIn('alice', { timezoneId });
  // Changes the clock of the page only. The zone was given at the sign-in, and the days of the
  // picker follow from both.
  await page.clock.setSystemTime(evening);
  await openSettings(page, 'Auto-reply');
  await fillAutoReply(page);
  for (const day of [/^Start from/, /^Stop at/]) {
    await press(page, day);
    await press(page, /^28 /);
    await press(page, 'Set date');
    // Both pickers have the same buttons, so the first must be gone before the second opens.
    await page.getByRole('dialog').waitFor({ state: 'detached' });
  }
  await press(page, 'Save & activate');
  await page.getByText('28 Mar – 28 Mar').waitFor();
  const { body } = await (await service.signedIn('alice')).get('/v1/autoreplies');
  expect(body).toMatchObject({ start, end });
});

test('a past period must be changed before the auto-reply is switched on', async () => {
  await saveReply('2020-04-01T10:00:00.000Z', '2020-05-01T10:00:00.000Z', false);
  const page = await signIn('alice');
  await openSettings(page, 'Auto-reply');
  // The period is over, so this press opens the form with the old dates instead of switching the
  // reply on.
  await page.getByRole('switch', { name: 'Send auto-reply' }).click();
  await page.getByRole('button', { name: /^Stop at.*1 May 2020/ }).waitFor();
  await press(page, 'Save & activate');
  await page.getByText('This day is over. Choose a new one, or none.').last().waitFor();
  const { body } = await (await service.signedIn('alice')).get('/v1/autoreplies');
  // The refusal must come before anything is stored, so the service still has the reply switched
  // off.
  expect(body.enabled).toBe(false);
  await press(page, /^Stop at/);
  // Clearing the end is enough. A start in the past is no obstacle, as the period then simply has
  // no end.
  await press(page, 'Clear date');
  await press(page, 'Save & activate');
  await page.getByRole('switch', { name: 'Send auto-reply', checked: true }).waitFor();
});

test('saving a change keeps the other fields that another device has changed meanwhile', async () => {
  await saveReply(null, null);
  const page = await signIn('alice');
  const tablet = await service.signedIn('alice');
  await openSettings(page, 'Auto-reply');
  await page.getByText('Back in May.').waitFor();
  const reply = { enabled: true, subject: 'Away', text: 'Back in June.', html: '<p>Back in June.</p>' };
  await tablet.send('PUT', '/v1/autoreplies', { body: { ...reply, start: null, end: null, addresses: [] } });
  await press(page, 'Edit auto-reply');
  // The page had already loaded the older text, so the form must take over what the service has
  // now.
  await expect.poll(() => page.getByLabel('Auto-reply message').inputValue()).toBe(reply.text);
  await press(page, 'Back');
  await press(page, 'Back');

  await press(page, /^Signatures/);
  await page.getByText('Work', { exact: true }).waitFor();
  // The id and the two times are left out of `work`, which is sent back as the body of the change.
  const [{ id, created, updated, ...work }] = (await tablet.get('/v1/signatures')).body.signatures;
  const content = '<p>From the tablet</p>';
  await tablet.send('PUT', `/v1/signatures/${id}`, { body: { ...work, content } });
  await press(page, /^Work/);
  // The name is typed while the text from the other device may still be on its way. That text must
  // arrive without undoing the name, and the saved signature has to contain both changes.
  await page.getByLabel('Name of signature').fill('Office');
  const text = page.getByLabel('Signature', { exact: true });
  await expect.poll(() => text.inputValue()).toBe('From the tablet');
  await press(page, 'Save changes');
  await page.getByText('Signature updated').waitFor();
  expect((await tablet.get('/v1/signatures')).body.signatures[0]).toMatchObject({ name: 'Office', content });
});

test('a signature keeps its logo when its text changes, until the user removes it', async () => {
  const tablet = await service.signedIn('alice');
  const [{ id, created, updated, ...work }] = (await tablet.get('/v1/signatures')).body.signatures;
  // Has a picture, bold text and a telephone link, none of which the plain text field can show.
  // The field holds two lines: "Alice" and "+47 12".
  const content = '<img src="https://acme.example/a.png" alt=""><b>Alice</b>\n<a href="tel:+4712">+47 12</a>';
  await tablet.send('PUT', `/v1/signatures/${id}`, { body: { ...work, content } });
  const getContent = async () => (await tablet.get('/v1/signatures')).body.signatures[0].content;

  const page = await signIn('alice');
  await openSettings(page, 'Signatures');
  // Doesn't wait for a result, because the second use leads to a question instead of a saved
  // signature.
  const save = async (text: string) => {
    await press(page, /^Work/);
    await page.getByLabel('Signature', { exact: true }).fill(text);
    await press(page, 'Save changes');
  };
  await save('Alice\n+47 13');
  await page.getByText('Signature updated').waitFor();
  // The number changes in the text and in the target of the link: "+47 12" becomes "+47 13", and
  // "tel:+4712" becomes "tel:+4713". Everything else stays as it was.
  expect(await getContent()).toBe(content.replace('4712', '4713').replace('47 12', '47 13'));
  await page.getByRole('dialog').waitFor({ state: 'detached' });

  // One more line no longer fits the stored markup, so the application asks before it gives up the
  // picture and the formatting.
  await save('Alice\nSales\n+47 13');
  await press(page, 'Cancel');
  await page.getByRole('alertdialog').waitFor({ state: 'detached' });
  expect(await getContent()).toContain('<img');
  // Cancelling has closed only the question. The sheet still holds the new text, so it can be
  // saved again.
  await press(page, 'Save changes');
  await press(page, 'Save as plain text');
  // As plain text, each line becomes a paragraph of its own, without picture, bold text or link.
  await expect.poll(getContent).toBe('<p>Alice</p><p>Sales</p><p>+47 13</p>');
});

test('a user who has forgotten the password sets a new one while creating an address', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'Hide My Email');
  await press(page, 'Create a new address');
  await press(page, 'Forgot password?');
  await page.getByLabel('Your Seed Phrase').fill(ACCOUNTS.alice.phrase);
  await press(page, 'Submit');
  await page.getByLabel('Password', { exact: true }).fill('Fresh#2025');
  await page.getByLabel('Confirm').fill('Fresh#2025');
  await press(page, 'Set password');
  await press(page, 'Done');
  // The new password doesn't continue the interrupted task. The user starts again, and the service
  // must now accept what was just set.
  await press(page, 'Create a new address');
  await page.getByLabel('Account password').fill('Fresh#2025');
  await press(page, 'Submit');
  await page.getByLabel('Label (optional)').waitFor();
});

test('a late refusal doesn’t change the next alias', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'Addresses & Aliases');
  // The request waits at the service until the rule is deleted, and then gets the refusal. The id
  // lets the test delete this rule alone.
  const { id } = await control<{ id: string }>('POST', '/rules', {
    method: 'PATCH',
    path: 'ad_alice_sales',
    status: 400,
    body: { message: 'Not today' },
    hold: true,
  });
  // A locator looks for its element at each use, so this one stands for the switch of whichever
  // alias is open.
  const active = page.getByRole('switch', { name: 'Active' });
  await press(page, /sales@/);
  await active.click();
  await press(page, 'Back');
  await active.waitFor({ state: 'detached' });
  await press(page, /news@/);
  await active.click();
  await page.getByText("Inactive (emails aren't delivered)").waitFor();
  await control('DELETE', `/rules/${id}`);
  await page.getByText('Not today').waitFor();
  // The refusal is about the first alias. If it reset the switch on screen, the second would look
  // active although it was switched off.
  expect(await active.isChecked()).toBe(false);
});

test('an alias that is opened again before the service answers shows the result', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'Addresses & Aliases');
  // Without a `status` the service just delays the change and then carries it out.
  await control('POST', '/rules', { method: 'PATCH', path: 'ad_alice_sales', hold: true });
  const active = page.getByRole('switch', { name: 'Active' });
  await press(page, /sales@/);
  await active.click();
  await press(page, 'Back');
  await active.waitFor({ state: 'detached' });
  await press(page, /sales@/);
  // The sheet still shows the old state, as the change isn't confirmed yet. It must follow the
  // answer without being opened again.
  await page.getByText('Emails are sent to your inbox').waitFor();
  await control('DELETE', '/rules');
  await page.getByText("Inactive (emails aren't delivered)").waitFor();

  await control('POST', '/rules', { method: 'PATCH', path: 'ad_alice_sales', hold: true });
  await press(page, 'Edit');
  await page.getByLabel('Name', { exact: true }).fill('Alice of the shop');
  await press(page, 'Save');
  await press(page, 'Back');
  await active.waitFor({ state: 'detached' });
  await press(page, /sales@/);
  await press(page, 'Edit');
  await page.getByLabel('Description').fill('For customers');
  // The answer arrives while the form has unsaved input. The name, which wasn't touched here,
  // takes the saved value, and the typed description must stay.
  await control('DELETE', '/rules');
  await expect.poll(() => page.getByLabel('Name', { exact: true }).inputValue()).toBe('Alice of the shop');
  expect(await page.getByLabel('Description').inputValue()).toBe('For customers');
});

test('the sheet of an address closes when the service says that the address is gone', async () => {
  const page = await signIn('alice');
  const alice = await service.signedIn('alice');
  await openSettings(page, 'Addresses & Aliases');
  const active = page.getByRole('switch', { name: 'Active' });
  await press(page, /sales@/);
  await active.waitFor();
  // The alias disappears behind the back of the open sheet, so its switch is still there to be
  // pressed.
  await alice.send('DELETE', '/v1/addresses/ad_alice_sales');
  await active.click();
  await page.getByText('Address not found').waitFor();
  await active.waitFor({ state: 'detached' });
  // Only the sheet closes. The list with the other alias remains.
  await page.getByRole('button', { name: /news@/ }).waitFor();
});

test('a key copies an address, as a long press does', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'Addresses & Aliases');
  await press(page, /sales@/);
  const row = page.getByRole('button', { name: /^Email address/ });
  await row.click();
  // A short press must leave the clipboard alone; on this row the tap has no copying function.
  expect(await page.evaluate(() => window.vorlixDevice?.getClipboard())).toBe('');
  await row.press('Enter');
  await page.getByText('Email address copied to clipboard').waitFor();
  expect(await page.evaluate(() => window.vorlixDevice?.getClipboard())).toBe('sales@vorlix.example');
});

test('every control on the pages of addresses and in their sheets has a name', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'Addresses & Aliases');
  for (const [title, sheets] of [
    ['Addresses & Aliases', [/sales@/, 'Create a new address']],
    ['Hide My Email', [/^shoppi/]],
    ['Signatures', [/^Work/, 'Add new']],
    ['Auto-reply', []],
  ] as const) {
    // The first page is already open. The others are reached from the list of settings, to which
    // "Back" returns after each page.
    if (title !== 'Addresses & Aliases') await press(page, new RegExp(`^${title}`));
    for (const sheet of sheets) {
      await press(page, sheet);
      await page.getByRole('dialog').waitFor();
      expect(await findNameless(page)).toEqual([]);
      await page.keyboard.press('Escape');
      await page.getByRole('dialog').waitFor({ state: 'detached' });
    }
    // Checked again with the sheets closed, which also covers the page that has none.
    expect(await findNameless(page)).toEqual([]);
    await press(page, 'Back');
  }
});

/** Taps a notification of Bob's, which puts his account on screen in the middle of another task. */
async function goToBob(page: Page): Promise<void> {
  const data = { type: 'email', mailbox: 'bob-inbox', id: '20', userId: 'u_bob', sender: 'Ann', body: 'Hi' };
  await page.evaluate((message) => {
    // The device gets its push token before the message is delivered.
    window.vorlixDevice?.setPush({ token: 'token-1' });
    window.vorlixDevice?.deliverPush({ data: message });
  }, data);
  // The application needs a moment to turn the message into a notification, and pressing it
  // earlier would find nothing.
  await expect.poll(() => page.evaluate(() => window.vorlixDevice?.notifications.length)).toBe(1);
  // The key consists of the type, the mailbox and the id from `data`, joined by colons.
  await page.evaluate(() => window.vorlixDevice?.pressNotification('email:bob-inbox:20'));
  await page.getByRole('heading', { name: 'News of week 20' }).waitFor();
}

test.each([
  ['an alias', 'Addresses & Aliases', fillAlias, 'Create a new address', '/v1/addresses'],
  ['a signature', 'Signatures', fillSignature, 'Save changes', '/v1/signatures'],
  ['an auto-reply', 'Auto-reply', fillAutoReply, 'Save & activate', '/v1/autoreplies'],
])('%s stays with the account that created it when another takes the screen', async (...row) => {
  const [, title, fill, button, path] = row;
  // Bob signs in first and Alice is added after him, so both accounts are on the device and hers
  // is on screen when the form is filled.
  const page = await signIn('bob');
  await press(page, 'Profile');
  await press(page, 'Add new account');
  await page.getByText('Another account').click();
  await enterCredentials(page, 'alice');
  await page.getByText('Key handover').waitFor();
  await openSettings(page, title);
  await fill(page);
  // The auto-reply is replaced as a whole with PUT, while aliases and signatures are created with
  // POST. The hold keeps the request open during the change of account.
  await control('POST', '/rules', { method: path === '/v1/autoreplies' ? 'PUT' : 'POST', path, hold: true });
  await press(page, button);
  const isAsked = ({ method, path: asked }: { method: string; path: string }) =>
    method !== 'GET' && asked === path;
  // The request must have left before Bob takes the screen, or the test would check another case.
  await expect.poll(async () => (await getRequests()).filter(isAsked).length).toBe(1);
  const bob = await service.signedIn('bob');
  // Bob's own data, taken before the change of account, to show afterwards that nothing of Alice's
  // ended up there.
  const before = (await bob.get(path)).body;
  await goToBob(page);
  await control('DELETE', '/rules');
  // The request finishes under Alice's id although Bob is on screen by then.
  await expect
    .poll(async () => (await getRequests()).find(isAsked))
    .toMatchObject({ status: 200, headers: { 'x-user-id': 'u_alice' } });
  expect((await bob.get(path)).body).toEqual(before);
  // Bob must not see a message about something that Alice created.
  expect(await page.getByText(/created|updated/).count()).toBe(0);
});
