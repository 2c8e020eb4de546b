import { expect, test } from 'vitest';
import { signIn } from './app';

test('the back button leads through the screens and not out of the application', async () => {
  const page = await signIn('alice');
  await page.getByRole('button', { name: 'Compose' }).click();
  await page.getByRole('button', { name: 'Go back' }).waitFor();
  await page.goBack({ waitUntil: 'commit' });
  await page.getByRole('button', { name: 'Compose' }).waitFor();
  expect(await page.getByRole('button', { name: 'Go back' }).count()).toBe(0);
});

test('a change between light and dark begins again at the mailbox', async () => {
  const page = await signIn('alice', { colorScheme: 'light' });
  await page.getByRole('button', { name: 'Compose' }).click();
  await page.getByRole('button', { name: 'Go back' }).waitFor();
  await page.emulateMedia({ colorScheme: 'dark' });
  await page.getByRole('button', { name: 'Compose' }).waitFor();
});
