/*
 * Mounts the component under a fake clock and compares its text before and after time passes.
 */
import { act } from 'react';
import { Provider } from 'react-redux';
import { afterEach, expect, test, vi } from 'vitest';
import { mount } from '@/testing/mount';
import { MessageAge } from './MessageAge';

afterEach(() => void vi.useRealTimers());

test('the age of a message grows while it is open', () => {
  vi.useFakeTimers({ now: new Date('2030-05-04T09:00:30Z') });
  // Without user data the time zone is undefined. The store never changes, so a new text can only
  // come from the clock.
  const state = { user: { data: null } };
  const store = { getState: () => state, subscribe: () => () => {}, dispatch: vi.fn() };
  const { page } = mount(
    <Provider store={store as never}>
      <MessageAge date="2030-05-04T09:00:00Z" />
    </Provider>,
  );
  expect(page.textContent).toBe('just now');
  act(() => void vi.advanceTimersByTime(3 * 60 * 60_000));
  expect(page.textContent).toBe('3 hours ago');
});
