import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { ANEW } from '@/api/anew';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { StoreAccess } from '@/store/state';
import { doubtLists } from '../lists/doubtfulLists';
import { messageApi } from '../lists/messageApi';
import { noteDeparture } from '../lists/wishes';
import { followChange } from './changesUnderWay';
import { nameMessages } from './places';
import type { KnownMessage, MessageName, PendingChange } from './types';

type Messages = readonly KnownMessage[];

export interface Answer {
  /** What the service would not change. */
  refused: Messages;
  /** Undoes the rest at the service, in the name of the account that did it; absent where that can't be. */
  reverse?: () => Promise<Messages>;
}

interface Steps {
  /** The folder that the messages go to, if any. */
  to?: string;
  /** All messages that go along with some, as far as they are known. */
  name?: (messages: Messages) => readonly MessageName[];
  /** Shows the change for some of the messages, and returns the way back for some of those. */
  show: (messages: Messages) => (returning: Messages) => void;
  /** Begins at once: the account may be about to leave. */
  send: (account: AccountGuard) => Promise<Answer>;
}

/**
 * When the answer to a change was lost, any of its messages tells whether it was made: the service does all of it or nothing,
 * and then they are no longer where they were.
 */
export async function hasGone(
  { dispatch }: StoreAccess,
  account: AccountGuard,
  { mailbox, id }: MessageName,
  failure: unknown,
): Promise<boolean> {
  if (!isOutage(failure as ApiError) || !account.isCurrent()) return false;
  const { error } = await dispatch(messageApi.endpoints.createDraft.initiate({ mailbox, id }, ANEW));
  return account.isCurrent() && (error as ApiError | undefined)?.status === 404;
}

/** What happens to messages that leave their place: at once on screen, later at the service, and perhaps back again. */
export function createPendingChange(store: StoreAccess, messages: Messages, steps: Steps): PendingChange {
  const account = guardAccount(store.getState);
  const { name = (named) => named } = steps;
  let putBack = steps.show(messages);
  let away = messages;
  let answer: Promise<Answer> | undefined;
  let isUndone = false;
  const endDeparture = noteDeparture(store, { isAway: (row) => nameMessages(name(away))(row), to: steps.to });

  const bring = (returning: Messages) => {
    const isReturning = nameMessages(returning);
    putBack(away.filter(isReturning));
    away = away.filter((message) => !isReturning(message));
  };
  const send = async (): Promise<Answer> => {
    const result = await steps.send(account);
    endDeparture();
    if (result.refused.length > 0 && account.isCurrent()) {
      bring(result.refused);
      doubtLists();
    }
    return result;
  };

  const takeBack = async (): Promise<boolean> => {
    isUndone = true;
    endDeparture();
    bring(away);
    const reverse = answer && (await answer).reverse;
    // Also when the account has left the screen meanwhile.
    const kept = (await reverse?.()) ?? [];
    if (account.isCurrent()) doubtLists();
    if (kept.length === 0 || !account.isCurrent()) return true;
    // They stay where they went: no list may say otherwise.
    putBack = steps.show(kept);
    away = kept;
    return false;
  };

  return {
    async send() {
      if (!isUndone) answer ??= followChange(send());
      if (answer === undefined) return true;
      const { refused } = await answer;
      // Another account has nothing to hear of it.
      return refused.length === 0 || !account.isCurrent();
    },
    undo: async () => isUndone || !account.isCurrent() || followChange(takeBack()),
  };
}
