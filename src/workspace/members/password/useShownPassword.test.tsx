/*
 * Mounts a page that hands out the hook's result, then calls its show function while the page is
 * open and again after it was unmounted. In the first case the hook must keep the password and no
 * toast may appear; in the second a toast without the password must lead to the member.
 */
import { act, type ReactElement } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';

/**
 * vitest moves vi.mock above the imports, so the variable its factory uses has to be hoisted as
 * well.
 */
const navigate = vi.hoisted(() => vi.fn());
vi.mock('@/navigation/navigationRef', () => ({ navigationRef: { navigate }, canNavigateTo: () => true }));

import { mount } from '@/testing/mount';
import { toasts } from '@/ui/toasts/showToasts';
import { useShownPassword } from './useShownPassword';

/**
 * Set on each render, so after act it holds the latest result; after unmounting, the last one.
 */
let page: ReturnType<typeof useShownPassword>;
const made = { memberId: 'u_ida', password: 'ABCD-EFGH-JKLM-NPQ2', isAccountCurrent: () => true };
const show = () => act(() => page.show(made, 'ida@acme.example'));

function Page() {
  page = useShownPassword();
  return null;
}

beforeEach(() => {
  navigate.mockReset();
  toasts.dismissAll();
});

test('a one-time password is shown on its page', () => {
  mount(<Page />);
  show();
  expect(page.shown).toBe(made);
  expect(toasts.shown.get()).toBeNull();
});

test('after the page was left, a message leads to where the password can be reset', () => {
  const { unmount } = mount(<Page />);
  unmount();
  show();
  const { page: screen } = mount(toasts.shown.get()!.content as ReactElement);
  expect(screen.textContent).toContain('The new password of ida@acme.example was not shown.');
  expect(screen.textContent).not.toContain(made.password);
  const open = Array.from(screen.querySelectorAll('[role=button]')).find((one) => one.textContent === 'Open');
  act(() => (open as HTMLElement).click());
  expect(navigate).toHaveBeenCalledWith('WorkspaceMember', { memberId: 'u_ida' });
});
