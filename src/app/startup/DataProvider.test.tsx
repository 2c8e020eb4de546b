/*
 * Mounts the provider on a real store and a scripted service to check what ends the wait at the
 * start: no account, cached folders, an answer or the time limit. In each case `onDataLoaded` must
 * be called exactly once. The service's `answer` is replaced per test, and the folder cache is
 * shared by all of them.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';

/**
 * Hoisted code runs before the static imports are evaluated, so the service is already running
 * when the modules below load.
 */
const service = await vi.hoisted(async () => {
  const { startScriptedService } = await import('@/api/testing/scriptedService');
  return startScriptedService();
});

import { userActions } from '@/accounts/authSlice';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import { mount } from '@/testing/mount';
import { createStore } from '../store';
import { DataProvider } from './DataProvider';

const FOLDERS = [
  { id: 'a', name: 'Sent Mail', path: 'Sent Mail', total: 0, unseen: 0 },
  { id: 'b', name: 'INBOX', path: 'INBOX', total: 0, unseen: 0 },
];

/**
 * This promise never settles, so a request stays open without an answer or an error.
 */
const waitForever = () => new Promise<never>(() => {});

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  folderColdStartCache.clear();
});
afterEach(() => void vi.useRealTimers());
afterAll(() => service.close());

/** Starts the application with or without an account and counts the calls of `onDataLoaded`. */
function start(isSignedIn: boolean) {
  const { store, dispatch, getState } = createStore();
  // The account slice reads stored values when it is created, so an account from an earlier test
  // is removed first.
  dispatch(userActions.clean());
  if (isSignedIn) dispatch(userActions.registerAuthSession({ userId: 'u_ann', accessToken: 'legacy' }));
  const report = vi.fn();
  mount(
    <Provider store={store}>
      <DataProvider onDataLoaded={report}>{null}</DataProvider>
    </Provider>,
  );
  return { report, getState };
}

test('a start without an account has nothing to wait for', () => {
  expect(start(false).report).toHaveBeenCalledOnce();
  expect(service.requests).toEqual([]);
});

test('folders that lie on the device are enough to begin with', () => {
  service.answer = waitForever;
  folderColdStartCache.putMailboxes('u_ann', FOLDERS);
  expect(start(true).report).toHaveBeenCalledOnce();
});

test('a service that does not answer is waited for no longer than 3.5 seconds', () => {
  service.answer = waitForever;
  // Only these two functions are faked, because the limit depends on them. Other sources of time
  // stay real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const { report } = start(true);
  act(() => void vi.advanceTimersByTime(3499));
  expect(report).not.toHaveBeenCalled();
  act(() => void vi.advanceTimersByTime(1));
  expect(report).toHaveBeenCalledOnce();
});

test.each([
  ['folders', { body: { results: FOLDERS } }, 'Inbox'],
  ['no folders', { body: { results: [] } }, undefined],
  ['a refusal', { status: 400 }, undefined],
])('the answer ends the wait: %s', async (_, answer, selected) => {
  // Requests other than the folder list stay open, which shows that aliases and blocked senders
  // don't hold up the start.
  service.answer = ({ url }) => (url === '/v1/mailboxes' ? answer : waitForever());
  const { report, getState } = start(true);
  expect(report).not.toHaveBeenCalled();
  // By default `expect.poll` gives up after one second, well before the limit of 3.5 seconds, so
  // the answer itself must have ended the wait. A refusal counts as an answer too.
  await expect.poll(() => report).toHaveBeenCalledOnce();
  expect(getState().mailbox.selected?.name).toBe(selected);
});
