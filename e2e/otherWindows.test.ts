/*
 * Checks how two windows of one browser context, which share their local storage, treat a lock or
 * an account list that the other window has changed. One window writes the lock straight into that
 * storage or adds an account through the interface. The other must then act on what is stored now,
 * not on what it loaded earlier.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { createPinVerifier } from '@/auth/lock/pin';
import { addAccount, comeBack, openProfile } from './accounts';
import { service, signIn } from './app';

const lockPage = (page: Page) => page.getByRole('dialog', { name: 'Enter PIN code' });

async function press(page: Page, digits: string): Promise<void> {
  for (const digit of digits) await page.getByRole('button', { name: digit, exact: true }).click();
}

/** Stores the lock as a window does in which the user has just changed it. */
const storeLock = (page: Page, pin: string) =>
  page.evaluate(
    (text) => localStorage.setItem('default/security_data', text),
    JSON.stringify({
      pinCode: createPinVerifier(pin),
      lockTime: 'immediate',
      isSecuritySetupCompleted: true,
    }),
  );

async function openSecondWindow(first: Page): Promise<Page> {
  const page = await first.context().newPage();
  await page.goto(service.url);
  return page;
}

test('a stranger at the lock of one window gets no account that another window has added', async () => {
  const first = await signIn('alice');
  await first.getByRole('button', { name: 'Profile', exact: true }).waitFor();
  const second = await openSecondWindow(first);
  await storeLock(first, '2468');
  // A storage event reaches only the other windows, so the first one reloads to find the lock that
  // was stored through it.
  await first.reload();
  await lockPage(first).waitFor();
  await openProfile(second, 'alice@vorlix.example');
  await addAccount(second, 'bob');
  await openProfile(second, 'bob@vorlix.example');

  await first.getByRole('button', { name: 'Log out', exact: true }).click();
  await first.getByRole('button', { name: 'Log Out', exact: true }).click();
  // Alice's entry must go and Bob's must stay. The first window loaded a list with Alice alone, so
  // writing that list back without her would leave [] instead of ['u_bob'].
  await expect
    .poll(async () =>
      JSON.parse(
        (await first.evaluate(() => localStorage.getItem('default/vorlix-auth-accounts'))) ?? '[]',
      ).map(({ userId }: { userId: string }) => userId),
    )
    .toEqual(['u_bob']);
  expect(await lockPage(first).isVisible()).toBe(true);
});

test('a window locks with the PIN that another one has set since, and opens with it', async () => {
  const first = await signIn('alice');
  await first.getByRole('button', { name: 'Profile', exact: true }).waitFor();
  const second = await openSecondWindow(first);
  await second.getByRole('button', { name: 'Profile', exact: true }).waitFor();
  await storeLock(second, '2468');
  await comeBack(first);
  await lockPage(first).waitFor();
  // The PIN changes while the first window already shows its lock. A verifier read when the lock
  // appeared would still expect 2468 and refuse 1357.
  await storeLock(second, '1357');
  await press(first, '1357');
  await lockPage(first).waitFor({ state: 'detached' });
});
