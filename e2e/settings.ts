/*
 * Shared steps and checks for tests of the settings: ways to reach a page, readers for a switch
 * and for the service's copy of the profile, and rules that make a change of the profile fail. The
 * readers ask the page or the service anew at each call, so they can be polled.
 */
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { ACCOUNTS, type Login } from '../service/testing/client';
import { addAccount, openProfile, profile } from './accounts';
import { control, getRequests, signIn } from './app';

/**
 * The rows are pressed in order, each on the page that the one before opened; without rows it
 * stops at the list of settings. The profile must be gone first, so that no row is looked for
 * while it still covers the page.
 */
export async function openSettings(page: Page, login: Login, ...rows: string[]): Promise<void> {
  await openProfile(page, ACCOUNTS[login].address);
  await profile(page).getByRole('button', { name: 'Settings' }).click();
  await profile(page).waitFor({ state: 'detached' });
  for (const row of rows) await page.getByRole('button', { name: row }).click();
}

/** Signs in two accounts and opens a page of settings for the second one. */
export async function openForSecond(...rows: string[]): Promise<Page> {
  // The order matters to callers: bob is the first account, whose password removes the PIN, and
  // alice is the one on screen.
  const page = await signIn('bob');
  await openProfile(page, ACCOUNTS.bob.address);
  await addAccount(page, 'alice');
  await openSettings(page, 'alice', ...rows);
  return page;
}

export const readProfile = async (login: Login) =>
  (await control<{ profile: Record<string, unknown> }>('GET', `/state?user=u_${login}`)).profile;
export const getToggle = (page: Page, name: string) => page.getByRole('switch', { name });
/**
 * Polls, because a switch may change at once and go back when the service refuses.
 */
export const expectToggle = (page: Page, name: string, isOn: boolean) =>
  expect.poll(() => getToggle(page, name).getAttribute('aria-checked')).toBe(String(isOn));
/**
 * Compares the whole line, so a longer path that starts the same isn't counted.
 */
export const countSent = async (line: string) =>
  (await getRequests()).filter(({ method, path }) => `${method} ${path}` === line).length;
export const PATCH = 'PATCH /v1/users/profile';

export const refuse = { method: 'PATCH', path: '/v1/users/profile', status: 500 };
export const vanish = { method: 'PATCH', path: '/v1/users/profile', drop: true };
