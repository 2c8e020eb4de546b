import { expect, test } from 'vitest';
import { signIn } from './app';
import { findNameless } from './nameless';

test('nothing in the mailbox and its sheets is without a name', async () => {
  const page = await signIn('alice');
  await page.getByText('Key handover').waitFor();
  expect(await findNameless(page)).toEqual([]);
  for (const sheet of ['Filter', 'Profile']) {
    await page.getByRole('button', { name: sheet }).click();
    await page.getByRole('dialog').waitFor();
    expect(await findNameless(page)).toEqual([]);
    await page.keyboard.press('Escape');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
  }
});

test('nothing in an open thread and its menus is without a name', async () => {
  const page = await signIn('alice');
  await page.getByText('Re: Dinner on Friday').first().click();
  await page.getByRole('button', { name: /Are you free on Friday evening/ }).click();
  await page.getByRole('button', { name: 'Message actions' }).waitFor();
  expect(await findNameless(page)).toEqual([]);
  await page.getByRole('button', { name: 'Message actions' }).click();
  await page.getByText('Forward', { exact: true }).waitFor();
  expect(await findNameless(page)).toEqual([]);
});
