/*
 * Opens messages of the service, which the application draws in a frame, and checks what they show
 * and what their controls do. A control inside the frame acts outside of it: the link opens a
 * dialog of the page, and the button fills the clipboard of the device.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { control, signIn } from './app';

const getMessage = (page: Page) => page.frameLocator('iframe[title="Message"]').first();
const open = (page: Page, subject: string) => page.getByText(subject, { exact: true }).first().click();

test('a login alert is dark on a dark phone, shows the service’s details, and leads to a new password', async () => {
  const page = await signIn('alice', { colorScheme: 'dark' });
  await open(page, 'Did you log in from a new device?');
  const letter = getMessage(page);
  await letter.getByText('Oslo, Norway (approx.)').waitFor();
  // These characters have a meaning in HTML or, like $&, in a replacement string of JavaScript.
  // They have to come out exactly as written.
  await letter.getByText("Nord 5 <b> & 'x' $&").waitFor();
  expect(await letter.getByRole('img', { name: 'Vorlix Mail' }).getAttribute('src')).toMatch(
    /logo-dark\.png$/,
  );
  await letter.getByRole('link', { name: 'Change password' }).click();
  await page.getByRole('dialog', { name: 'Change password' }).waitFor();
});

test('a text whose request failed is fetched again, and its button copies the text meant for it', async () => {
  const page = await signIn('alice');
  // The rule fails a single request, so the text can arrive only with a further one.
  await control('POST', '/rules', { path: '/content/', status: 503, times: 1 });
  await page.getByRole('button', { name: 'Search' }).click();
  await page.keyboard.insertText('agent');
  await page
    .getByRole('region', { name: 'Search results' })
    .getByRole('button', { name: /A mailbox for your agent/ })
    .click();
  await getMessage(page).getByRole('button', { name: 'Copy' }).click();
  await getMessage(page).getByText('Copied').waitFor();
  await expect
    .poll(() => page.evaluate(() => window.vorlixDevice?.getClipboard()))
    .toBe('Create a mailbox for yourself at Vorlix Mail & tell me its address.');
});
