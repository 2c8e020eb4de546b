/*
 * Checks small state rules by calling the reducers directly with plain states and actions, without
 * a store or service. The cases cover counters that must not go below zero, counts that come from
 * two sources, and what `clean` keeps; the last test checks generated ids.
 */
import { expect, test } from 'vitest';
import { blacklistActions, blacklistReducer } from '@/addresses/blacklistSlice';
import { uiActions, uiReducer } from '@/ui/uiSlice';
import { mailboxActions, mailboxReducer } from '../folders/mailboxSlice';
import { generateUUID } from './generateUUID';
import type { MailboxState } from './types';

test('unread counters change in the list and in the selected copy, never below zero', () => {
  const inbox = { id: 'a', name: 'Inbox', path: 'Inbox', total: 9, unseen: 3 };
  // Both flags start as true, so that the last check can show `clean` leaving them alone.
  const state: MailboxState = { data: [inbox], selected: inbox, isLoading: true, isValidating: true };
  const unseen = (next: MailboxState) => [next.data[0]?.unseen, next.selected?.unseen];
  const { decrementUnseenCount, incrementUnseenCount } = mailboxActions;
  // Without `count` the step is 1, so 3 becomes 2. Taking 5 from 3 stops at 0.
  expect(unseen(mailboxReducer(state, decrementUnseenCount({ mailboxId: 'a' })))).toEqual([2, 2]);
  expect(unseen(mailboxReducer(state, decrementUnseenCount({ mailboxId: 'a', count: 5 })))).toEqual([0, 0]);
  expect(unseen(mailboxReducer(state, incrementUnseenCount({ mailboxId: 'a', count: 2 })))).toEqual([5, 5]);
  // `toBe` asks for the same object: an unknown folder must not produce a new state.
  expect(mailboxReducer(state, incrementUnseenCount({ mailboxId: 'b' }))).toBe(state);
  expect(mailboxReducer(state, mailboxActions.clean())).toEqual({
    data: [],
    selected: null,
    isLoading: true,
    isValidating: true,
  });
});

test('blocked senders are counted when they change here, and by the service otherwise', () => {
  const sender = (id: string) => ({ id, address: `${id}@example.com`, name: null, created: '' });
  const { setCount, setData, addSender, removeSender } = blacklistActions;
  const run = (actions: Parameters<typeof blacklistReducer>[1][]) =>
    actions.reduce(blacklistReducer, { data: [], count: 0 });
  // The count of 5 differs from the 2 listed senders on purpose, to show which source wins.
  const loaded = [setCount(5), setData([sender('a'), sender('b')])];
  expect(run(loaded).count).toBe(5);
  // Adding a sender already listed changes nothing, so the count stays 5.
  expect(run([...loaded, addSender(sender('a'))])).toEqual(run(loaded));
  // A real addition counts the list, giving 3 and not 6. Removing an unknown id also recounts,
  // giving 2.
  expect(run([...loaded, addSender(sender('c'))]).count).toBe(3);
  expect(run([...loaded, removeSender('x')]).count).toBe(2);
});

test('the update prompt keeps what it offered, and leaving an account keeps the haptics switch', () => {
  const { updateModal, setHapticsEnabled, bottomSheetPresented, bottomSheetDismissed, clean } = uiActions;
  // One sheet is presented but two dismissals follow; the number of open sheets must end at 0, not
  // -1.
  const closed = [
    updateModal({ isOpen: true, type: 'recommended', latestVersion: '2.0' }),
    updateModal({ isOpen: false }),
    setHapticsEnabled(false),
    bottomSheetPresented(),
    bottomSheetDismissed(),
    bottomSheetDismissed(),
  ].reduce(uiReducer, undefined);
  expect(closed).toEqual({
    modals: { update: { isOpen: false, type: 'recommended', latestVersion: '2.0' } },
    hapticsEnabled: false,
    openBottomSheets: 0,
  });
  // A sheet is opened first, so that the 0 below is the work of `clean`.
  expect(uiReducer(uiReducer(closed, bottomSheetPresented()), clean())).toEqual({
    modals: { update: { isOpen: false, type: null, latestVersion: null } },
    hapticsEnabled: false,
    openBottomSheets: 0,
  });
});

test('every attached file gets an id of its own', () => {
  const ids = Array.from({ length: 50 }, generateUUID);
  expect(new Set(ids).size).toBe(50);
  // The pattern is that of a version 4 UUID: the third group begins with 4, the fourth with 8, 9,
  // a or b.
  for (const id of ids)
    expect(id).toMatch(/^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/);
});
