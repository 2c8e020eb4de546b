import { type AccountGuard, guardAccount } from '@/accounts/accountGuard';
import type { StoreAccess } from '@/store/state';
import { hideFromLists } from '../lists/departures';
import { isSameMessage } from '../lists/messageList';
import { nameMessages } from './places';
import type { KnownMessage, PendingChange } from './types';

type Messages = readonly KnownMessage[];

export interface Answer {
  /** What the service would not change. */
  refused: Messages;
  /** Undoes the rest at the service; absent where that can't be. */
  reverse?: () => Promise<Messages>;
}

interface Steps {
  /** Shows the change for some of the messages, and returns the way back for some of those. */
  show: (messages: Messages) => (returning: Messages) => void;
  send: (account: AccountGuard) => Promise<Answer>;
}

/** What happens to messages that leave their place: at once on screen, later at the service, and perhaps back again. */
export function createPendingChange(store: StoreAccess, messages: Messages, steps: Steps): PendingChange {
  const account = guardAccount(store.getState);
  let putBack = steps.show(messages);
  let away = messages;
  let answer: Promise<Answer> | undefined;
  let isUndone = false;
  const stopHiding = hideFromLists(store, (row) => away.some((message) => isSameMessage(message, row)));

  const bring = (returning: Messages) => {
    const isReturning = nameMessages(returning);
    putBack(away.filter(isReturning));
    away = away.filter((message) => !isReturning(message));
  };
  const send = async (): Promise<Answer> => {
    const result = await steps.send(account);
    stopHiding();
    if (result.refused.length > 0 && account.isCurrent()) bring(result.refused);
    return result;
  };

  return {
    async send() {
      if (!isUndone) answer ??= send();
      return answer === undefined || (await answer).refused.length === 0;
    },
    async undo() {
      if (isUndone || !account.isCurrent()) return true;
      isUndone = true;
      stopHiding();
      bring(away);
      const reverse = answer && (await answer).reverse;
      if (!reverse || !account.isCurrent()) return true;
      const kept = await reverse();
      if (kept.length === 0 || !account.isCurrent()) return true;
      // They stay where they went: no list may say otherwise.
      putBack = steps.show(kept);
      away = kept;
      return false;
    },
  };
}
