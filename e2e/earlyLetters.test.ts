/*
 * Drives the application in a browser page against a test service and checks which letters the
 * service accepts while some of its answers are held back, refused or dropped. The rules act on
 * GET requests, so sending still works while reading is disturbed. They have to stand before the
 * sign-in or reload whose requests they should meet. Where a test deletes them, it then watches
 * what the application does with the answers. Results come from the service's request log, which
 * also holds what a second device has sent.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { ACCOUNTS } from '../service/testing/client';
import { control, countRequests, getRequests, service, signIn } from './app';
import { countKept } from './letters';
import { tapAfterPaging } from './touch';

/** Letters that are written before the service has told the account's addresses, signatures and settings. */

const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();
const getText = (page: Page) =>
  page.locator('iframe[title="Message"]').last().contentFrame().locator('[contenteditable="true"]');

/** What happens to an answer of the service. */
const LATE = { hold: true };
const FAILING = { status: 503 };
const UNREACHABLE = { drop: true };
/**
 * The path is a pattern, and the rule stays until DELETE /rules removes it. A held answer is then
 * let go.
 */
const disturb = (path: string, how: object) => control('POST', '/rules', { method: 'GET', path, ...how });

/**
 * Both ends are fixed, so that longer paths such as /v1/addresses/hidden/limit stay undisturbed.
 */
const ADDRESSES = '^/v1/addresses$';
const SIGNATURES = '^/v1/signatures$';
const PROFILE = '^/v1/users/profile$';

const SALES = 'sales@vorlix.example';
const BOB = { name: 'Bob Stone', address: ACCOUNTS.bob.address };

/** Starts the application anew on a phone that has stored what the service said of the account. */
async function restart(page: Page): Promise<void> {
  // The signature shows that its answer has arrived, and the stored entry that the phone has kept
  // something for its next start. A reload before that could begin with nothing remembered. The
  // key belongs to Alice, so this works for her alone.
  await press(page, 'Compose');
  await getText(page).getByText('Best regards').waitFor();
  await press(page, 'Close');
  await page.waitForFunction(() => localStorage.getItem('account-memory/u_alice'));
  await page.reload();
}

interface SentLetter {
  from: { address: string };
  to: { address: string }[];
  cc: { address: string }[];
  html: string;
}

/** The letters that the service has accepted for sending. */
async function getSent(): Promise<SentLetter[]> {
  // Refused attempts don't count, and neither do drafts, whose path ends in /drafts/submit.
  const requests = await getRequests();
  return requests
    .filter(({ path, status }) => path.endsWith('/messages/submit') && status === 200)
    .map(({ body }) => body as SentLetter);
}

/** Waits for so many letters. The text "Message sent" shows only after the time for Undo. */
const awaitSent = (count = 1) => expect.poll(getSent).toHaveLength(count);

/**
 * Fields in more come last and replace the defaults. The subject is what answer() looks for, so a
 * letter meant for it must keep it.
 */
const deliver = (to: string, more: object = {}) =>
  control('POST', '/messages', { to, from: BOB, subject: 'Kayak', html: '<p>How much?</p>', ...more });

async function answer(page: Page, how: 'Reply' | 'Reply all' = 'Reply'): Promise<void> {
  await page.getByText('Kayak', { exact: true }).first().click();
  await press(page, how);
  await getText(page).waitFor();
}

async function openDraft(page: Page, subject: string): Promise<void> {
  await page.getByRole('tab', { name: /Drafts/ }).click();
  await tapAfterPaging(page, page.getByText(subject, { exact: true }));
  await getText(page).waitFor();
}

test.each([
  ['late', LATE],
  ['failing', FAILING],
  ['unreachable', UNREACHABLE],
])(
  'while the addresses are %s, an answer that is closed remembers which one was written to',
  async (_, how) => {
    await deliver(SALES);
    await disturb(ADDRESSES, how);
    const page = await signIn('alice');
    await answer(page);
    await getText(page).pressSequentially('Ten.');
    await press(page, 'Close');
    await press(page, 'Back');
    // The addresses become readable only after the answer has been closed. The draft must
    // therefore have kept what it needs to find the sender later.
    await control('DELETE', '/rules');
    await openDraft(page, 'Re: Kayak');
    await press(page, 'Send');
    await awaitSent();
    expect((await getSent())[0]?.from.address).toBe(SALES);
  },
);

test('after the next start, a draft still knows what is undecided, and what its user has chosen', async () => {
  // The first address is Alice's own, the second is not. While the addresses are held, this is
  // undecided, so the draft has to carry both: cc starts as news and dana, and ends as dana alone.
  const people = ['news@vorlix.example', 'dana@fox.example'].map((address) => ({ name: '', address }));
  await deliver(SALES, { cc: people });
  await disturb(ADDRESSES, LATE);
  const page = await signIn('alice');
  // Runs twice. The first time it lifts the rule, so that the reload finds the addresses. The
  // second time no rule is left, and it tests that the user's choice outlives a start. The wait
  // for countKept comes before the reload, so that closing isn't cut short.
  const closeAndRestart = async () => {
    await press(page, 'Close');
    await expect.poll(() => countKept(page)).toBe(0);
    await control('DELETE', '/rules');
    await page.reload();
    await openDraft(page, 'Re: Kayak');
  };
  await answer(page, 'Reply all');
  await getText(page).pressSequentially('Ten.');
  await closeAndRestart();
  // The name of this button shows that the sender was found after the first restart. The choice
  // made next differs from it, so the final letter tells which of the two won.
  await press(page, `From ${SALES}`);
  await page.getByRole('radio', { name: ACCOUNTS.alice.address }).click();
  await closeAndRestart();
  await press(page, 'Send');
  await awaitSent();
  const [letter] = await getSent();
  // Arrays must match in full length here, so a news address left in cc would fail the test.
  expect(letter).toMatchObject({
    from: { address: ACCOUNTS.alice.address },
    cc: [{ address: 'dana@fox.example' }],
  });
});

test('a draft that was begun elsewhere keeps its sender while the addresses aren’t known', async () => {
  // A second device writes the draft, so its sender wasn't chosen on this phone.
  const tablet = await service.signedIn('alice');
  const draft = { to: [BOB], cc: [], bcc: [], subject: 'Price list', html: '<p>Cheap</p>', attachments: [] };
  const from = { name: 'Sales', address: SALES };
  await tablet.send('POST', '/v1/messages/drafts/submit', { body: { ...draft, from, encryptionType: null } });
  await disturb(ADDRESSES, FAILING);
  const page = await signIn('alice');
  await openDraft(page, 'Price list');
  await getText(page).pressSequentially('New: ');
  await press(page, 'Close');
  const isSaved = async () => (await getRequests()).some(({ path }) => path.endsWith('/drafts/submit'));
  await expect.poll(isSaved).toBe(true);
  await control('DELETE', '/rules');
  await tapAfterPaging(page, page.getByText('Price list', { exact: true }));
  await getText(page).getByText('New: ').waitFor();
  await press(page, 'Send');
  await awaitSent();
  expect((await getSent())[0]?.from.address).toBe(SALES);
});

test.each([
  ['late', LATE],
  ['failing', FAILING],
  ['unreachable', UNREACHABLE],
])('a phone that knows the account writes as its user does while all answers are %s', async (_, how) => {
  await deliver(SALES, {
    cc: [ACCOUNTS.alice.address, 'news@vorlix.example'].map((address) => ({ name: '', address })),
  });
  const page = await signIn('alice');
  // The restart comes before the rules, as it waits for a signature that they would hold back.
  // After the second reload the phone has only its memory for addresses, signatures and profile.
  await restart(page);
  for (const path of [ADDRESSES, SIGNATURES, PROFILE]) await disturb(path, how);
  await page.reload();
  await answer(page, 'Reply all');
  await page.getByRole('button', { name: 'From Sales' }).waitFor();
  await getText(page).getByText('Best regards').waitFor();
  await press(page, 'Send');
  await awaitSent();
  const [letter] = await getSent();
  // The letter went to Sales, with two more of Alice's addresses in cc. The answer to all drops
  // both, which leaves Bob in to and nothing in cc.
  expect(letter).toMatchObject({ from: { address: SALES }, to: [{ address: BOB.address }], cc: [] });
  expect(letter?.html).toContain('Best regards');
});

test.each([
  ['late', LATE],
  ['failing', FAILING],
  ['unreachable', UNREACHABLE],
])('a new phone invents no signature while the signatures are %s', async (_, how) => {
  // The rule stands before the sign-in, so this phone has never seen a signature. It is not
  // lifted, so the letter has to go out without one.
  await disturb(SIGNATURES, how);
  const page = await signIn('alice');
  await press(page, 'Compose');
  await getText(page).pressSequentially('Early');
  await press(page, 'To');
  await page.getByRole('textbox', { name: 'To', exact: true }).fill(BOB.address);
  await page.keyboard.press('Enter');
  await page.getByLabel('Subject').fill('Early');
  expect(await getText(page).innerText()).toMatch(/^Early\s*$/);
  await press(page, 'Send');
  await awaitSent();
  expect((await getSent())[0]?.html).not.toMatch(/Best regards|Sent from/);
});

test('a new phone knows the signatures before its first letter', async () => {
  const page = await signIn('alice');
  // The signatures are read at the start, before anyone writes. The rule must wait for that
  // request, or it would hit the very reading that the test relies on.
  await expect.poll(() => countRequests('/v1/signatures')).toBe(1);
  await disturb(SIGNATURES, UNREACHABLE);
  await press(page, 'Compose');
  await getText(page).getByText('Best regards').waitFor();
});

// LATE is left out because Send waits while addresses are held, and this test never lifts its
// rule.
test.each([FAILING, UNREACHABLE])('nobody is asked about the only address: %j', async (how) => {
  await control('POST', '/messages', {
    to: 'bob',
    from: { name: 'Alice', address: ACCOUNTS.alice.address },
    subject: 'Kayak',
  });
  await disturb(ADDRESSES, how);
  const page = await signIn('bob');
  await answer(page);
  await press(page, 'Send');
  await awaitSent();
  expect((await getSent())[0]?.from.address).toBe(BOB.address);
});

test('an answer to all waits for the addresses, and leaves out the user’s own', async () => {
  const people = [SALES, 'news@vorlix.example', 'dana@fox.example'].map((address) => ({ name: '', address }));
  await deliver(ACCOUNTS.alice.address, { cc: people });
  await disturb(ADDRESSES, LATE);
  const page = await signIn('alice');
  await answer(page, 'Reply all');
  await press(page, 'Send');
  // A disabled Send button means that the letter is waiting for the addresses. The rule may go
  // only after this is seen, else the waiting would go untested.
  await expect.poll(() => page.getByRole('button', { name: 'Send', disabled: true }).count()).toBe(1);
  await control('DELETE', '/rules');
  await awaitSent();
  // Of the three in cc, Sales and news are Alice's own, so just dana is left.
  expect((await getSent())[0]?.cc.map(({ address }) => address)).toEqual(['dana@fox.example']);
});

test('an answer to one’s own message goes to its recipients, also if its address has been deleted', async () => {
  const tablet = await service.signedIn('alice');
  const letter = { subject: 'Kayak', html: '<p>Ten.</p>', to: [BOB], cc: [], bcc: [], attachments: [] };
  const from = { name: 'Sales', address: SALES };
  // Alice sends from the address first and deletes it after that, so the phone never gets to know
  // it as hers.
  await tablet.post('/v1/messages/submit', { ...letter, from }, await tablet.ticket());
  await tablet.send('DELETE', '/v1/addresses/ad_alice_sales', {});
  const page = await signIn('alice');
  await page.getByRole('tab', { name: /Sent/ }).click();
  await tapAfterPaging(page, page.getByText('Kayak', { exact: true }));
  await press(page, 'Reply');
  await getText(page).waitFor();
  await press(page, 'Send');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Send' }).click();
  // The tablet's letter is the first in the log and the answer the second, which is why the last
  // one is checked.
  await awaitSent(2);
  expect((await getSent()).at(-1)?.to).toMatchObject([{ address: BOB.address }]);
});

test('an answer to a hidden address asks before it tells the main one', async () => {
  const page = await signIn('alice');
  await page.getByText('Key handover').waitFor();
  await press(page, 'Search');
  await page.getByLabel('Search text').fill('Shoply club');
  await page.getByRole('region', { name: 'Search results' }).getByText('Welcome').first().click();
  await press(page, 'Reply');
  await getText(page).waitFor();
  await press(page, 'Send');
  // The letter came to a hidden address. An answer from the main one would give that away, so
  // nothing may leave before the user agrees.
  const question = page.getByRole('alertdialog');
  await question.getByText('your hidden address shoppi-k3v9x2m4q@vorlix.example').waitFor();
  await question.getByRole('button', { name: 'Cancel' }).click();
  expect(await getSent()).toEqual([]);
  // The keyboard goes on at the button that led to the question.
  const send = page.getByRole('button', { name: 'Send', exact: true });
  await expect.poll(() => send.evaluate((button) => button === document.activeElement)).toBe(true);
});

test('an answer that is closed while its sender is being found comes back with the question', async () => {
  await deliver(SALES);
  const tablet = await service.signedIn('alice');
  // With the address deleted, the late answer can't contain the sender, so the held lookup has to
  // end in a question.
  await tablet.send('DELETE', '/v1/addresses/ad_alice_sales', {});
  await disturb(ADDRESSES, LATE);
  const page = await signIn('alice');
  await answer(page);
  await getText(page).pressSequentially('Ten.');
  await press(page, 'Send');
  // Send must already be waiting when the letter is closed. It then goes on in the background, and
  // lifting the rule brings back the question with the typed text intact.
  await expect.poll(() => page.getByRole('button', { name: 'Send', disabled: true }).count()).toBe(1);
  await press(page, 'Close');
  await page.getByText('Sending message...').waitFor();
  await control('DELETE', '/rules');
  const question = page.getByRole('alertdialog');
  await question.getByText('can’t be found among yours').waitFor();
  expect(await getSent()).toEqual([]);
  await question.getByRole('button', { name: 'Send' }).click();
  await awaitSent();
  const [letter] = await getSent();
  expect(letter).toMatchObject({ from: { address: ACCOUNTS.alice.address } });
  expect(letter?.html).toContain('Ten.');
});

test.each([
  ['late', LATE],
  ['failing', FAILING],
  ['unreachable', UNREACHABLE],
])('a password in a letter is noticed while the profile is %s', async (_, how) => {
  await disturb(PROFILE, how);
  const page = await signIn('alice');
  await deliver(ACCOUNTS.alice.address);
  await answer(page);
  await getText(page).pressSequentially('My password is tree');
  await press(page, 'Send');
  // Only a held profile keeps Send waiting. When the answer fails or never comes, the warning must
  // show with the rule still in force. The comparison works by identity, since the rows hold the
  // constants themselves.
  if (how === LATE) {
    await expect.poll(() => page.getByRole('button', { name: 'Send', disabled: true }).count()).toBe(1);
    await control('DELETE', '/rules');
  }
  await page.getByText('Protect your message').waitFor();
  expect(await getSent()).toEqual([]);
});

test('the auto-reply names its senders as soon as they can be read', async () => {
  await disturb(ADDRESSES, FAILING);
  const page = await signIn('alice');
  await press(page, 'Profile');
  await press(page, 'Settings');
  await press(page, /^Auto-reply/);
  await press(page, 'Set up auto-reply');
  await page.getByRole('button', { name: 'Send from, All aliases, Loading...' }).waitFor();
  // The test touches nothing after this, so the application has to ask again by itself.
  await control('DELETE', '/rules');
  await page.getByRole('button', { name: 'Send from, All aliases, 3 addresses included' }).waitFor();
});

test('encrypted mail to an address that has been deleted since still opens on this phone', async () => {
  const address = 'shoppi-k3v9x2m4q@vorlix.example';
  await deliver(address, { v2v: true, html: '<p>The key is under the pot.</p>' });
  const page = await signIn('alice');
  // The phone has to store the account while the address still exists. The deletion comes from
  // another device, and after the reload the service no longer lists the address.
  await restart(page);
  const tablet = await service.signedIn('alice');
  const { results } = (await tablet.get('/v1/addresses')).body;
  const { id } = results.find((one: { address: string }) => one.address === address);
  await tablet.send('DELETE', `/v1/addresses/${id}`);
  await page.reload();
  await page.getByText('Kayak', { exact: true }).first().click();
  await page.getByLabel('Password', { exact: true }).fill(ACCOUNTS.alice.password);
  await press(page, 'Submit');
  const message = page.locator('iframe[title="Message"]').last().contentFrame();
  await message.getByText('The key is under the pot.').waitFor();
});
