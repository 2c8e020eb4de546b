import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { messageApi } from '@/api/layers/messageApi';
import { buildFlaggedUpdateRequest } from '@/mail/store/messageList';
import type { MessageUpdateRequest } from '@/mail/store/types';
import { getRowKey } from '../list/emailItems';
import type { EmailListItem } from '../rows/emailListItem';
import type { RowKey } from '../types';
import type { ActionContext } from './actionContext';
import { addUnseen, showFlags } from './shownRows';

type Row = Pick<EmailListItem, 'id' | 'mailboxId' | 'threadId'>;

interface FlagToggle {
  /** What the service is known to hold. */
  confirmed: boolean;
  /** What the user asked for last; the row shows it. */
  desired: boolean;
  inFlight: boolean;
  account: AccountGuard;
}

export interface FlagToggles {
  /** What the row shows. `confirmed` is its own state, which holds while nothing is pending. */
  getShown: (row: Row, confirmed: boolean) => boolean;
  set: (row: Row, confirmed: boolean, desired: boolean) => void;
}

interface FlagRules {
  show: (row: Row, value: boolean, hasChanged: boolean) => void;
  buildRequest: (row: Row, value: boolean) => MessageUpdateRequest;
}

/**
 * One flag of every row that the user has just toggled. However quick the finger, one request at a time goes out for a
 * row, and the last wish wins. A refusal returns the row to what the service holds.
 */
function createFlagToggles(
  { dispatch, getState }: ActionContext,
  { show, buildRequest }: FlagRules,
  onChange: () => void,
): FlagToggles {
  const toggles = new Map<RowKey, FlagToggle>();

  async function work(row: Row, toggle: FlagToggle): Promise<void> {
    if (toggle.inFlight) return;
    toggle.inFlight = true;
    while (toggle.desired !== toggle.confirmed) {
      const wish = toggle.desired;
      const request = buildRequest(row, wish);
      const { error } = await dispatch(
        messageApi.endpoints.updateMessages.initiate(request, { track: false }),
      );
      if (!toggle.account.isCurrent()) break;
      // A newer wish stands, and goes out next unless the service holds that state already.
      const isRefused = error !== undefined && toggle.desired === wish;
      if (isRefused) toggle.desired = toggle.confirmed;
      if (!error) toggle.confirmed = wish;
      // Also after a success: a list that was read meanwhile may hold the former state.
      show(row, toggle.desired, isRefused);
    }
    toggles.delete(getRowKey(row));
    onChange();
  }

  return {
    getShown: (row, confirmed) => toggles.get(getRowKey(row))?.desired ?? confirmed,
    set(row, confirmed, desired) {
      const key = getRowKey(row);
      const pending = toggles.get(key);
      const toggle = pending ?? { confirmed, desired, inFlight: false, account: guardAccount(getState) };
      const hasChanged = (pending?.desired ?? confirmed) !== desired;
      toggle.desired = desired;
      toggles.set(key, toggle);
      show(row, desired, hasChanged);
      onChange();
      void work(row, toggle);
    },
  };
}

export const createStarToggles = (context: ActionContext, onChange: () => void): FlagToggles =>
  createFlagToggles(
    context,
    {
      show: ({ mailboxId, id }, flagged) => showFlags(context, mailboxId, [Number(id)], { flagged }),
      buildRequest: ({ mailboxId, id, threadId }, flagged) =>
        buildFlaggedUpdateRequest(
          { thread: threadId, mailbox: mailboxId, id: Number(id), flagged: !flagged },
          flagged,
        ),
    },
    onChange,
  );

/** The folder's unread counter follows the rows. */
export const createReadToggles = (context: ActionContext, onChange: () => void): FlagToggles =>
  createFlagToggles(
    context,
    {
      show: ({ mailboxId, id }, seen, hasChanged) => {
        showFlags(context, mailboxId, [Number(id)], { seen });
        if (hasChanged) addUnseen(context, mailboxId, seen ? -1 : 1);
      },
      buildRequest: ({ mailboxId, id, threadId }, seen) => ({
        messages: [{ thread: threadId ?? '', mailbox: mailboxId, uid: Number(id) }],
        seen,
      }),
    },
    onChange,
  );
