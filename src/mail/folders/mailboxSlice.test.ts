/*
 * Runs the reducer directly on a hand-made state and compares the unread counter in the list with
 * that of the selected copy after each action.
 */
import { expect, test } from 'vitest';
import { mailboxActions, mailboxReducer } from './mailboxSlice';
import type { MailboxState } from './types';

test('unread counters change in the list and in the selected copy, never below zero', () => {
  const inbox = { id: 'a', name: 'Inbox', path: 'Inbox', total: 9, unseen: 3 };
  // The same object stands in both places. Immer drafts each place separately, so one action takes
  // each counter from 3 to 2, and not to 1.
  const state: MailboxState = { data: [inbox], selected: inbox, isLoading: true, isValidating: true };
  const unseen = (next: MailboxState) => [next.data[0]?.unseen, next.selected?.unseen];
  const { decrementUnseenCount, incrementUnseenCount } = mailboxActions;
  expect(unseen(mailboxReducer(state, decrementUnseenCount({ mailboxId: 'a' })))).toEqual([2, 2]);
  // 3 - 5 would give -2.
  expect(unseen(mailboxReducer(state, decrementUnseenCount({ mailboxId: 'a', count: 5 })))).toEqual([0, 0]);
  expect(unseen(mailboxReducer(state, incrementUnseenCount({ mailboxId: 'a', count: 2 })))).toEqual([5, 5]);
  expect(mailboxReducer(state, incrementUnseenCount({ mailboxId: 'b' }))).toBe(state);
  expect(mailboxReducer(state, mailboxActions.clean())).toEqual({
    data: [],
    selected: null,
    isLoading: true,
    isValidating: true,
  });
});
