/*
 * Follows letters from the composer to the request that submits them, and compares the sender and
 * the text in that request with what the page has shown. `holdAnswers` makes a list slow by
 * keeping its answers back until the rules are deleted. Changes from elsewhere come from a second
 * page, from `service.signedIn` or from `control`. `getSent` reads what the service has received,
 * so a test that expects a letter there first waits for "Message sent".
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { ACCOUNTS } from '../service/testing/client';
import { control, getRequests, service, signIn } from './app';
import { tapAfterPaging } from './touch';

/** The sender's address and the signature of letters, while lists load slowly and other devices change them. */

const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();
/** The topmost message: an answer covers the message that it answers. */
const getLetter = (page: Page) => page.locator('iframe[title="Message"]').last().contentFrame();
/**
 * Only a letter that is being written has an editable part, so waiting for this also means waiting
 * until the composer is ready.
 */
const getText = (page: Page) => getLetter(page).locator('[contenteditable="true"]');
/**
 * The path is a regular expression. Rules that hold a list have to be set before the sign-in, or
 * the page could load the list before they apply.
 */
const holdAnswers = (path: string) => control('POST', '/rules', { method: 'GET', path, hold: true });

interface SentLetter {
  from: { address: string };
  html: string;
}

/** The letters that the application has sent to the service for sending. */
async function getSent(): Promise<SentLetter[]> {
  // Drafts are posted to a path that ends in "/submit" as well, '/v1/messages/drafts/submit'.
  // Without the last condition, a saved draft would count as a sent letter.
  const isSubmission = ({ method, path }: { method: string; path: string }) =>
    method === 'POST' && path.endsWith('/submit') && !path.includes('drafts');
  return (await getRequests()).filter(isSubmission).map(({ body }) => body as SentLetter);
}

test('mail to an address that another device has created opens here, and is answered from it', async () => {
  // Both pages are signed in before the address exists, so the phone starts with a list that lacks
  // it.
  const [phone, tablet] = [await signIn('alice'), await signIn('alice')];
  await phone.getByText('Key handover').waitFor();
  await press(tablet, 'Profile');
  await press(tablet, 'Settings');
  await press(tablet, /^Addresses & Aliases/);
  await press(tablet, 'Create a new address');
  await press(tablet, /^Alias,/);
  await tablet.getByLabel('Username (publicly visible)').fill('Alice of the garden');
  await tablet.getByLabel('Alias email address').fill('alice.garden');
  await press(tablet, 'Create a new address');
  await tablet.getByText('New alias has been created').waitFor();

  await control('POST', '/messages', {
    to: 'alice.garden@vorlix.example',
    from: { name: 'Bob Stone', address: ACCOUNTS.bob.address },
    subject: 'Tomatoes',
    html: '<p>The key is under the pot.</p>',
    v2v: true,
  });
  await phone.getByText('Tomatoes', { exact: true }).first().click();
  await phone.getByLabel('Password', { exact: true }).fill(ACCOUNTS.alice.password);
  await press(phone, 'Submit');
  await getLetter(phone).getByText('The key is under the pot.').waitFor();
  await press(phone, 'Reply');
  // The phone has not been reloaded, so it must have learned of the new address and its name while
  // it was running.
  await phone.getByRole('button', { name: 'From Alice of the garden' }).waitFor();
  await getText(phone).waitFor();
  await press(phone, 'Send');
  await phone.getByText('Message sent').waitFor();
  expect((await getSent())[0]?.from.address).toBe('alice.garden@vorlix.example');
});

test('an answer waits for the addresses, and leaves from the one that was written to', async () => {
  await holdAnswers('^/v1/addresses$');
  const page = await signIn('alice');
  await page.getByText('Key handover').waitFor();
  await press(page, 'Search');
  await page.getByLabel('Search text').fill('Your topics');
  await page.getByRole('region', { name: 'Search results' }).getByText('Your topics').click();
  await press(page, 'Reply');
  await getText(page).waitFor();
  await press(page, 'Send');
  // The disabled button shows that the tap was accepted and that the letter is waiting. The check
  // below then proves that nothing has left with a guessed sender.
  await expect.poll(() => page.getByRole('button', { name: 'Send', disabled: true }).count()).toBe(1);
  expect(await getSent()).toEqual([]);
  // Deleting the rules lets the held answer go, and the waiting letter has to leave without
  // another tap.
  await control('DELETE', '/rules');
  await page.getByText('Message sent').waitFor();
  // The topics were written to the news address, so the answer carries that one and not the main
  // address.
  expect((await getSent())[0]?.from.address).toBe('news@vorlix.example');
});

async function openComposer(page: Page, subject: string): Promise<void> {
  await press(page, 'Compose');
  await getText(page).waitFor();
  await press(page, 'To');
  await page.getByRole('textbox', { name: 'To', exact: true }).fill(ACCOUNTS.bob.address);
  await page.keyboard.press('Enter');
  await page.getByLabel('Subject').fill(subject);
}

test('the first letter on a new phone gets its writer’s signature as soon as that is known', async () => {
  await holdAnswers('^/v1/signatures$');
  const page = await signIn('alice');
  await openComposer(page, 'Early');
  // The text is typed before the signature is known. Its late arrival must neither replace the
  // text nor land in front of it.
  await getText(page).pressSequentially('Hello');
  await control('DELETE', '/rules');
  await getText(page).getByText('Best regards').waitFor();
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  // The default lets an empty list fail at the comparison below, with a readable message, instead
  // of at the destructuring.
  const [{ html } = { html: '' }] = await getSent();
  // `[\s\S]*` also spans line breaks, so this checks the order: first the text, then the
  // signature.
  expect(html).toMatch(/Hello[\s\S]*Best regards/);
  expect(html).not.toContain('Sent from');
});

test('a draft from a deleted address asks before it is sent from the main one', async () => {
  const tablet = await service.signedIn('alice');
  const people = { to: [{ name: 'Bob', address: ACCOUNTS.bob.address }], cc: [], bcc: [] };
  const from = { name: 'Sales', address: 'sales@vorlix.example' };
  const draft = {
    ...people,
    from,
    subject: 'Price list',
    html: '<p>Cheap</p>',
    attachments: [],
    encryptionType: null,
  };
  // The draft is saved while its address still exists, and the address is deleted afterwards. The
  // page signs in last and so meets a draft whose sender is gone.
  await tablet.send('POST', '/v1/messages/drafts/submit', { body: draft });
  await tablet.send('DELETE', '/v1/addresses/ad_alice_sales', {});
  const page = await signIn('alice');
  await page.getByRole('tab', { name: /Drafts/ }).click();
  await tapAfterPaging(page, page.getByText('Price list', { exact: true }));
  await page.getByText('sales@vorlix.example is not one of your addresses any more.').waitFor();
  await getText(page).getByText('Cheap').waitFor();
  // A locator is looked up anew at each use, so this one serves for both times that the question
  // appears.
  const question = page.getByRole('alertdialog');
  await press(page, 'Send');
  await question.getByRole('button', { name: 'Cancel' }).click();
  await question.waitFor({ state: 'detached' });
  // Cancel must leave the letter unsent and the composer open, because Send is pressed there
  // again.
  expect(await getSent()).toEqual([]);
  await press(page, 'Send');
  await question.getByRole('button', { name: 'Send' }).click();
  await page.getByText('Message sent').waitFor();
  expect((await getSent())[0]?.from.address).toBe(ACCOUNTS.alice.address);
});

test('an address that is switched off is marked, and a letter from it comes back with the reason', async () => {
  await control('POST', '/records', { kind: 'address', id: 'ad_alice_sales', set: { active: false } });
  const page = await signIn('alice');
  await openComposer(page, 'Offer');
  await press(page, /^From /);
  // The address can still be chosen, with its state in the label. The refusal comes only after
  // Send.
  await page.getByRole('radio', { name: /Deactivated, sales@vorlix\.example$/ }).click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await press(page, 'Send');
  await page.getByText('Sender address is not yours').waitFor();
});
