/*
 * Takes the first step of a sign-in, up to the password field, and fails if the console or the
 * page has reported an error on the way.
 */
import { expect, test } from 'vitest';
import { openApp } from './app';

test('the application starts without a complaint and answers', async () => {
  const page = await openApp();
  await page.getByLabel('Email address').fill('alice');
  await page.getByTestId('splash').waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Submit' }).click();
  await page.getByLabel('Your password').waitFor();

  // Read last, to include the errors of the steps above.
  const errors = (await page.consoleMessages()).filter((message) => message.type() === 'error');
  expect(errors.map((message) => message.text())).toEqual([]);
  expect(await page.pageErrors()).toEqual([]);
});
