/*
 * Opens several windows of one shared browser and checks that a new window finishes a logout only
 * when no other window is still deciding about it. Each window goes through the same start: find
 * the undecided logouts, then finish the rest.
 */
import { expect, test } from 'vitest';
import type { StoreAccess } from '@/store/state';
import { createSharedBrowser } from '@/testing/sharedBrowser';

const browser = createSharedBrowser();

/** A window that has just been opened, with accounts only. */
async function openWindow() {
  const { modules } = await browser.openWindow(async () => ({
    ...(await import('@reduxjs/toolkit')),
    ...(await import('@/accounts/authSlice')),
    ...(await import('./deviceLogout')),
    ...(await import('./unfinishedWork')),
    ...(await import('./undecidedLogouts')),
  }));
  const store = modules.configureStore({ reducer: { user: modules.userReducer } }) as unknown as StoreAccess;
  // Has to come before `finishLogouts`, which would otherwise take a logout still being decided
  // for one that was cut off.
  await modules.findUndecidedLogouts();
  store.dispatch(modules.finishLogouts());
  return { ...modules, store, list: () => store.getState().user.accounts.map(({ userId }) => userId) };
}

test('a window that opens while another one asks about unsaved letters signs nobody out', async () => {
  const first = await openWindow();
  first.store.dispatch(first.userActions.registerAuthSession({ userId: 'alice' }));
  first.keepBeyondLogout({ count: async () => 1, drop: async () => {} });
  let answer = (_isLeaving: boolean) => {};
  const ask = () =>
    new Promise<boolean>((resolve) => {
      answer = resolve;
    });
  const staying = first.prepareLogout('alice', ask);
  // Lets the first window get as far as its question. Before that, `answer` is still the empty
  // function and a decision would be lost.
  await browser.settle();
  const second = await openWindow();
  expect(second.list()).toEqual(['alice']);
  answer(false);
  expect(await staying).toBe(false);

  const leaving = first.prepareLogout('alice', ask);
  await browser.settle();
  answer(true);
  expect(await leaving).toBe(true);
  // The first window has been closed before it could remove the account.
  await browser.settle();
  // The decision is made and its lock released, so this window finishes the logout.
  expect((await openWindow()).list()).toEqual([]);
});
