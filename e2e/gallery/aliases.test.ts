/*
 * Plays the alias section of the gallery as a user would: filtering the mailbox by alias,
 * deactivating an alias from its menu, and creating one after the key is lost. Both tests sign in
 * first, since each opens its own page.
 */
import type { Page } from 'playwright-core';
import { test } from 'vitest';
import { openGallery } from './openGallery';

/**
 * Playwright ignores `exact` for a regular expression, so `/^Alias,/` finds a button by the
 * beginning of its name. `last()` picks the later button in the document if several match.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();
const choose = (page: Page, name: string) => page.getByRole('radio', { name, exact: true }).click();

test('the mailbox shows only the mail of an alias, and a menu opens its page', async () => {
  const page = await openGallery('aliases');
  await press(page, 'Sign in');
  await press(page, 'Show aliases');
  await choose(page, 'news@vorlix.example');
  await page.getByText('Mail of news@vorlix.example').waitFor();
  await press(page, 'Show aliases');
  await choose(page, 'All aliases enabled');
  await page.getByText('Mail of everything').waitFor();

  await press(page, 'Show aliases');
  await press(page, 'More for sales@vorlix.example');
  await page.getByRole('menuitem', { name: 'Copy' }).waitFor();
  await page.keyboard.press('Escape');
  // The first menu has to be gone before the next one opens, or a lookup by role could still meet
  // its items.
  await page.getByRole('menu').waitFor({ state: 'detached' });
  await press(page, 'More for news@vorlix.example');
  await page.getByRole('menuitem', { name: 'Deactivate' }).click();
  await page.getByRole('heading', { name: 'Manage alias' }).waitFor();
  await page.getByRole('switch', { name: 'Active', checked: false }).waitFor();
});

test('a device without the key asks for the password, and goes on to the new address', async () => {
  const page = await openGallery('aliases');
  await press(page, 'Sign in');
  await press(page, 'Lose the key');
  await press(page, 'Show aliases');
  await press(page, 'Create alias');
  await page.getByLabel('Account password').fill('Vorlix#2024');
  await press(page, 'Submit');
  await press(page, /^Alias,/);
  // Submitting without a username must only bring up the error. The form stays open, and the same
  // button works once the fields are filled.
  await press(page, 'Create');
  await page.getByText('Email is required!').waitFor();
  await page.getByLabel('Username').fill('alice.boat');
  await page.getByLabel('Name (publicly visible)').fill('Skipper');
  await press(page, 'Create');
  await page.getByText('Alias created successfully').waitFor();
  await page.getByRole('dialog').waitFor({ state: 'detached' });
  await press(page, 'Show aliases');
  await page.getByRole('radio', { name: 'alice.boat@vorlix.example', exact: true }).waitFor();
});
