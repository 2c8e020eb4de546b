import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { control, service, signIn } from './app';
import { tapAfterPaging } from './touch';

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();

/** The text of the letter, as it is written. A message that it answers may lie below. */
const getText = (page: Page) =>
  page.frameLocator('iframe[title="Message"]').last().locator('[contenteditable="true"]');

async function write(page: Page, text: string): Promise<void> {
  await getText(page).click();
  await page.keyboard.type(text);
}

async function addRecipient(page: Page, address: string): Promise<void> {
  await press(page, 'To');
  await page.getByRole('textbox', { name: 'To', exact: true }).fill(address);
  await page.keyboard.press('Enter');
  await page.getByRole('textbox', { name: 'To', exact: true }).waitFor({ state: 'detached' });
}

async function startLetter(page: Page, subject: string, text: string): Promise<void> {
  await press(page, 'Compose');
  await addRecipient(page, 'bob@vorlix.example');
  await page.getByLabel('Subject').fill(subject);
  await write(page, text);
}

async function countIn(folder: 'sent' | 'drafts', subject: string): Promise<number> {
  const alice = await service.signedIn('alice');
  const { results } = (await alice.get(`/v1/mailboxes/alice-${folder}/messages`)).body;
  return results.filter((message: { subject: string }) => message.subject === subject).length;
}

async function openSecondWindow(page: Page): Promise<Page> {
  const second = await page.context().newPage();
  await second.goto(service.url);
  await second.getByRole('button', { name: 'Compose', exact: true }).waitFor();
  return second;
}

test('a letter opened in a second window moves there with its last words', async () => {
  const first = await signIn('alice');
  await startLetter(first, 'The boat', 'It leaks');
  await expect.poll(() => countIn('drafts', 'The boat')).toBe(1);
  const second = await openSecondWindow(first);
  await write(first, ' a little');
  await second.getByRole('tab', { name: /Drafts/ }).click();
  await tapAfterPaging(second, second.getByText('The boat').first());
  await getText(second).getByText('It leaks').waitFor();
  await getText(second).getByText('a little').waitFor();
  await getText(first).waitFor({ state: 'detached' });
  await press(second, 'Close');
  await expect.poll(() => countIn('drafts', 'The boat')).toBe(1);
});

test('a second window says nothing of a letter that the first one is sending', async () => {
  const first = await signIn('alice');
  await startLetter(first, 'The harbour', 'At noon?');
  await control('POST', '/rules', { path: 'messages/submit', delayMs: 4000 });
  await press(first, 'Send');
  const second = await openSecondWindow(first);
  await first.getByText('Message sent').waitFor();
  await expect.poll(() => countIn('sent', 'The harbour')).toBe(1);
  expect(await second.getByText("wasn't sent").count()).toBe(0);
  expect(await countIn('drafts', 'The harbour')).toBe(0);
});

test('on a phone whose clock is four minutes fast, a letter that arrived unheard counts as sent', async () => {
  const page = await signIn('alice');
  await page.addInitScript(() => {
    const RealDate = Date;
    const now = () => RealDate.now() + 4 * 60_000;
    globalThis.Date = new Proxy(RealDate, {
      construct: (target, given) => new target(...((given.length > 0 ? given : [now()]) as [number])),
      get: (target, name) => (name === 'now' ? now : Reflect.get(target, name)),
    });
  });
  await page.reload();
  await startLetter(page, 'The lighthouse', 'Up the stairs');
  await control('POST', '/rules', { path: 'messages/submit', after: true, status: 504, times: 1 });
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  expect([await countIn('sent', 'The lighthouse'), await countIn('drafts', 'The lighthouse')]).toEqual([
    1, 0,
  ]);
});

test('an answer that was begun without a network is gone on with by the next press on Reply', async () => {
  const page = await signIn('alice');
  await page.getByText('Meeting points').first().waitFor();
  await control('POST', '/messages', {
    to: 'alice',
    from: { name: 'Dana Fox', address: 'dana@fox.example' },
    subject: 'Oars',
    text: 'Do you have two?',
  });
  await page.getByText('Oars', { exact: true }).first().click();
  await page.getByRole('button', { name: 'Reply', exact: true }).waitFor();
  await page.context().setOffline(true);
  await press(page, 'Reply');
  await write(page, 'One and a half');
  await press(page, 'Close');
  await press(page, 'Reply');
  await getText(page).getByText('One and a half').waitFor();
  await page.context().setOffline(false);
  await press(page, 'Close');
  await expect.poll(() => countIn('drafts', 'Re: Oars')).toBe(1);
});
