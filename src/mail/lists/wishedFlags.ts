import type { StoreAccess } from '@/store/state';
import type { MessageRow } from './types';

/** What the user has asked for and the service has yet to confirm, told by the messages that have the flag. */
export interface WishedFlags {
  /** A row of a list speaks for its whole thread. Returns the very row when nothing is wished of it. */
  showInList: (row: MessageRow) => MessageRow;
  /** A message speaks for itself. */
  showOnMessage: <Message extends MessageRow>(message: Message) => Message;
}

const NOTHING_WISHED: WishedFlags = { showInList: (row) => row, showOnMessage: (message) => message };

const wishes = new WeakMap<StoreAccess['getState'], WishedFlags>();

/** Called by the writer of messages: whatever is read while a wish is on its way shows the wish. */
export function connectWishedFlags({ getState }: StoreAccess, flags: WishedFlags): void {
  wishes.set(getState, flags);
}

export const getWishedFlags = ({ getState }: Pick<StoreAccess, 'getState'>): WishedFlags =>
  wishes.get(getState) ?? NOTHING_WISHED;
