import { guardAccount } from '@/accounts/accountGuard';
import type { MessageUpdateRequest } from '@/mail/lists/types';
import { messageApi } from '../../lists/messageApi';
import { getRowKey } from '../list/emailItems';
import type { EmailListItem } from '../rows/emailListItem';
import type { RowKey } from '../types';
import type { ActionContext } from './actionContext';
import { addUnseen, showFlags } from './shownRows';

/** Of one folder. */
type Rows = readonly EmailListItem[];

interface FlagToggle {
  /** What the service is known to hold. */
  confirmed: boolean;
  /** What the user asked for last; the row shows it. */
  desired: boolean;
}

export interface FlagToggles {
  /** What the row shows: its own state unless the user has just asked for another one. */
  getShown: (row: EmailListItem) => boolean;
  set: (rows: Rows, desired: boolean) => void;
}

interface FlagRules {
  /** The row's own state. */
  read: (row: EmailListItem) => boolean;
  /** So many of the rows showed the opposite before. */
  show: (rows: Rows, value: boolean, changed: number) => void;
  /** The rows that go out with each. */
  buildRequests: (rows: Rows, value: boolean) => { rows: Rows; request: MessageUpdateRequest }[];
}

/**
 * One flag of the rows that the user has just changed, singly or together. However quick the finger, one request at a time
 * is under way for a row, and the last wish wins. A refusal returns the rows to what the service holds.
 */
function createFlagToggles(
  { dispatch, getState }: ActionContext,
  { read, show, buildRequests }: FlagRules,
  onChange: () => void,
): FlagToggles {
  /** Of the rows for which a request is under way. */
  const toggles = new Map<RowKey, FlagToggle>();
  const find = (row: EmailListItem) => toggles.get(getRowKey(row));

  async function send(rows: Rows, wish: boolean, request: MessageUpdateRequest): Promise<void> {
    const account = guardAccount(getState);
    const { error } = await dispatch(messageApi.endpoints.updateMessages.initiate(request, { track: false }));
    let returned = 0;
    for (const row of rows) {
      const toggle = find(row)!;
      if (!error) {
        toggle.confirmed = wish;
      } else if (toggle.desired === wish) {
        toggle.desired = toggle.confirmed;
        if (toggle.confirmed !== wish) returned += 1;
      }
    }
    const asWished = rows.filter((row) => find(row)!.desired === wish);
    const others = rows.filter((row) => find(row)!.desired !== wish);
    if (account.isCurrent()) {
      // Also after a success: a list that was read meanwhile may hold the former state.
      show(asWished, wish, 0);
      show(others, !wish, returned);
    }
    // A newer wish stands, and goes out next unless the service holds that state already.
    const wishedAnew = account.isCurrent() ? others.filter((row) => find(row)!.confirmed === wish) : [];
    for (const row of rows) if (!wishedAnew.includes(row)) toggles.delete(getRowKey(row));
    onChange();
    sendAll(wishedAnew, !wish);
  }

  function sendAll(rows: Rows, wish: boolean): void {
    if (rows.length === 0) return;
    for (const part of buildRequests(rows, wish)) void send(part.rows, wish, part.request);
  }

  const getShown = (row: EmailListItem) => find(row)?.desired ?? read(row);
  return {
    getShown,
    set(rows, desired) {
      const changed = rows.filter((row) => getShown(row) !== desired).length;
      const idle = rows.filter((row) => !find(row));
      for (const row of idle) toggles.set(getRowKey(row), { confirmed: read(row), desired });
      for (const row of rows) find(row)!.desired = desired;
      show(rows, desired, changed);
      onChange();
      sendAll(idle, desired);
    },
  };
}

const toReferences = (rows: Rows) =>
  rows.map(({ threadId, mailboxId, id }) => ({
    thread: threadId ?? '',
    mailbox: mailboxId,
    uid: Number(id),
  }));

export const createStarToggles = (context: ActionContext, onChange: () => void): FlagToggles =>
  createFlagToggles(
    context,
    {
      read: ({ isStarred }) => isStarred,
      show: (rows, flagged) => showFlags(context, rows, { flagged }),
      // A star is set on one message and taken off a whole thread; rows without one go by themselves.
      buildRequests(rows, flagged) {
        const inThreads = flagged ? [] : rows.filter(({ threadId }) => threadId);
        const single = flagged ? rows : rows.filter(({ threadId }) => !threadId);
        const threads = [...new Set(inThreads.map(({ threadId }) => threadId!))];
        return [
          { rows: inThreads, request: { threads, flagged } },
          { rows: single, request: { messages: toReferences(single), flagged } },
        ].filter((part) => part.rows.length > 0);
      },
    },
    onChange,
  );

/** The folder's unread counter follows the rows. */
export const createReadToggles = (context: ActionContext, onChange: () => void): FlagToggles =>
  createFlagToggles(
    context,
    {
      read: ({ isRead }) => isRead,
      show(rows, seen, changed) {
        showFlags(context, rows, { seen });
        if (changed > 0) addUnseen(context, rows[0]!.mailboxId, seen ? -changed : changed);
      },
      buildRequests: (rows, seen) => [{ rows, request: { messages: toReferences(rows), seen } }],
    },
    onChange,
  );
