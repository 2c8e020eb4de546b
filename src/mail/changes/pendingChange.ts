import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { announceChangeDone, doubtLists } from '@/mail/lists/doubtfulLists';
import { messageApi } from '@/mail/lists/messageApi';
import { noteDeparture } from '@/mail/lists/wishes';
import type { StoreAccess } from '@/store/state';
import { followChange } from './changesUnderWay';
import { nameMessages } from './places';
import type { KnownMessage, MessageName, PendingChange } from './types';

type Messages = readonly KnownMessage[];

export interface Answer {
  /** The messages that the service refused to change. */
  refused: Messages;
  /** True if the service couldn't change the messages because another device has moved or deleted them. */
  isLate?: boolean;
  /** Undoes the change at the service, for the account that made it. Absent where the service can't undo it. */
  reverse?: () => Promise<Messages>;
}

interface Steps {
  /** The folder that the messages go to, if any. */
  to?: string;
  /** Names all messages that change together with the given ones, as far as they are known. */
  name?: (messages: Messages) => readonly MessageName[];
  /** Shows the change for some of the messages, and returns the way back for some of those. */
  show: (messages: Messages) => (returning: Messages) => void;
  /** Sends the request before it returns: the account may leave the screen in the same moment. */
  send: (account: AccountGuard) => Promise<Answer>;
}

/** Whether the message is in that folder; null if the service doesn't answer, or another account is on screen. */
export async function isInFolder(
  { dispatch }: StoreAccess,
  account: AccountGuard,
  { mailbox, id }: MessageName,
): Promise<boolean | null> {
  if (!account.isCurrent()) return null;
  const { error } = await dispatch(messageApi.endpoints.createDraft.initiate({ mailbox, id }, ASK_SERVICE));
  if (!account.isCurrent()) return null;
  if (!error) return true;
  return (error as ApiError).status === 404 ? false : null;
}

/**
 * After a lost answer one message tells whether the change was made: the service changes all of them or none, and a
 * changed message is no longer in its folder.
 */
export async function hasGone(
  store: StoreAccess,
  account: AccountGuard,
  message: MessageName,
  failure: unknown,
): Promise<boolean> {
  return isOutage(failure as ApiError) && (await isInFolder(store, account, message)) === false;
}

/** Messages leave their lists at once, the service hears of it later, and Undo or a refusal brings them back. */
export function createPendingChange(store: StoreAccess, messages: Messages, steps: Steps): PendingChange {
  const account = guardAccount(store.getState);
  const { name = (named) => named } = steps;
  let putBack = steps.show(messages);
  let away = messages;
  let answer: Promise<Answer> | undefined;
  let isUndone = false;
  let isLate = false;
  const endDeparture = noteDeparture(store, { isAway: (row) => nameMessages(name(away))(row), to: steps.to });

  const bring = (returning: Messages) => {
    const isReturning = nameMessages(returning);
    putBack(away.filter(isReturning));
    away = away.filter((message) => !isReturning(message));
  };
  const send = async (): Promise<Answer> => {
    const result = await steps.send(account);
    endDeparture();
    isLate = result.isLate === true;
    if (!account.isCurrent()) return result;
    if (result.refused.length > 0 || isLate) {
      bring(result.refused);
      doubtLists();
    } else {
      announceChangeDone();
    }
    return result;
  };

  const takeBack = async (): Promise<boolean> => {
    isUndone = true;
    endDeparture();
    bring(away);
    const reverse = answer && (await answer).reverse;
    // The service undoes it also when another account is on screen.
    const kept = (await reverse?.()) ?? [];
    if (account.isCurrent()) doubtLists();
    if (kept.length === 0 || !account.isCurrent()) return true;
    // The service kept these where they are: they leave the lists again.
    putBack = steps.show(kept);
    away = kept;
    return false;
  };

  return {
    async send() {
      if (!isUndone) answer ??= followChange(send());
      if (answer === undefined) return true;
      const { refused } = await answer;
      // Another account isn't told of the refusal.
      return (refused.length === 0 && !isLate) || !account.isCurrent();
    },
    isLate: () => isLate,
    undo: async () => isUndone || !account.isCurrent() || followChange(takeBack()),
  };
}
