import type { AliasState } from '@/addresses/types';
import type { MailboxState } from '@/mail/folders/types';
import type { FullMessage } from '@/mail/records';
import { buildMessageListQueryString, isSameMessage } from './messageList';
import type { MessageState } from './types';

interface MailState {
  message: MessageState;
  mailbox: MailboxState;
  alias: AliasState;
}

/** The query of the list on screen: the chosen filter and address. */
export const selectCurrentListQuery = ({ message, alias }: Pick<MailState, 'message' | 'alias'>): string =>
  buildMessageListQueryString(message.filter, alias.selected?.id);

/** The query under which a folder's mail is kept for the next start: all of it, for the chosen address. */
export const selectAllMailQuery = ({ alias }: Pick<MailState, 'alias'>): string =>
  buildMessageListQueryString('all', alias.selected?.id);

/** Whether a page that answers this query belongs on screen now. */
export const isListOnScreen = (state: MailState, mailboxId: string, query: string): boolean =>
  state.mailbox.selected?.id === mailboxId && query === selectCurrentListQuery(state);

/** The message with the flags of its row on screen: a change by the user may still be on its way to the service. */
export function selectAsListed(
  { message: list }: Pick<MailState, 'message'>,
  message: FullMessage,
): FullMessage {
  const seen = list.data.results.find((row) => isSameMessage(row, message))?.seen;
  return seen === undefined || seen === message.seen ? message : { ...message, seen };
}
