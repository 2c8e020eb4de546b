/*
 * Checks that moving back and switching between light and dark leave the user's place and input
 * intact. The colour scheme is changed on the running page, without a reload, so whatever is lost
 * was lost by the redraw itself.
 */
import { expect, test } from 'vitest';
import { signIn } from './app';

test('the back button leads through the screens and not out of the application', async () => {
  const page = await signIn('alice');
  await page.getByRole('button', { name: 'Compose' }).click();
  await page.getByRole('heading', { name: 'New message' }).waitFor();
  // The screens change inside one document, so waiting for the commit is enough and no page load
  // is expected.
  await page.goBack({ waitUntil: 'commit' });
  await page.getByRole('button', { name: 'Compose' }).waitFor();
  await page.getByRole('heading', { name: 'New message' }).waitFor({ state: 'detached' });
});

test('the list stays where it is when the phone turns dark', async () => {
  const page = await signIn('alice', { colorScheme: 'light' });
  await page.getByText('Key handover').hover();
  await page.mouse.wheel(0, 900);
  const row = page.getByText('Your tickets', { exact: true });
  await row.hover();
  // Measured before the switch and compared exactly afterwards, so even a shift of one pixel
  // fails.
  const place = await row.boundingBox();
  const getColor = () => row.evaluate((element) => getComputedStyle(element).color);
  const day = await getColor();
  await page.emulateMedia({ colorScheme: 'dark' });
  // The new text colour proves that the dark scheme has been drawn before the place is measured
  // again.
  await expect.poll(getColor).not.toBe(day);
  expect(await row.boundingBox()).toEqual(place);
});

test('a change between light and dark keeps the open message and the letter being written', async () => {
  const page = await signIn('alice', { colorScheme: 'light' });
  await page.getByText('Invoice 117').first().click();
  await page.getByRole('heading', { name: 'Invoice 117' }).waitFor();
  await page.emulateMedia({ colorScheme: 'dark' });
  await page.getByRole('heading', { name: 'Invoice 117' }).waitFor();
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await page.getByRole('button', { name: 'Compose' }).click();

  await page.getByLabel('Subject').fill('Written at sunset');
  await page.emulateMedia({ colorScheme: 'light' });
  // The heading repeats the subject, so it shows that the letter is still open.
  await page.getByRole('heading', { name: 'Written at sunset' }).waitFor();
  expect(await page.getByLabel('Subject').inputValue()).toBe('Written at sunset');
  await page.getByRole('button', { name: 'Close', exact: true }).click();
  await page.getByRole('button', { name: 'Compose' }).waitFor();
});
