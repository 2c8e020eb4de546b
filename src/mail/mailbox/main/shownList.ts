import { messageApi } from '@/mail/lists/messageApi';
import { NO_MESSAGES } from '@/mail/lists/messageList';
import { selectAllMailQuery } from '@/mail/lists/messageListSelectors';
import { messageActions } from '@/mail/lists/messageSlice';
import type { AppThunk } from '@/store/state';

/** A first page younger than this is shown without asking the service again. */
const FRESH_MS = 60_000;

/** Creates a selector. Callers keep it: a new one returns a new object, which looks like a change. */
export const selectFirstPage = (mailbox: string, params: string) =>
  messageApi.endpoints.getMailboxMessagesPage.select({ mailbox, params });

type FirstPage = ReturnType<ReturnType<typeof selectFirstPage>>;

export const isFirstPageFresh = ({ isSuccess, fulfilledTimeStamp }: FirstPage, now: number): boolean =>
  isSuccess && fulfilledTimeStamp !== undefined && now - fulfilledTimeStamp < FRESH_MS;

/** Shows a newly selected folder: its cached first page or an empty list, but never the former folder's messages. */
export const showFolder =
  (mailboxId: string): AppThunk<void> =>
  (dispatch, getState) => {
    const state = getState();
    const { dataMailboxId, staleMailboxIds } = state.message;
    if (dataMailboxId === mailboxId) return;
    const { data } = selectFirstPage(mailboxId, selectAllMailQuery(state))(state);
    if (data) {
      dispatch(messageActions.setDataForMailbox({ data, mailboxId }));
    } else {
      dispatch(messageActions.clean());
      // Keeps the marks of other folders whose cached pages are stale.
      dispatch(messageActions.markMailboxesStale(staleMailboxIds));
    }
    dispatch(messageActions.setFilter('all'));
  };

/** Shows the list for another filter or address: from the cache, or none until the service answers. */
export const showQuery =
  (mailbox: string, params: string): AppThunk<void> =>
  (dispatch, getState) => {
    const state = getState();
    const list = messageApi.endpoints.getMessages.select({ mailbox, params, isValidating: false })(state);
    const data = selectFirstPage(mailbox, params)(state).data ?? list.data;
    const shown = data ? { data, mailboxId: mailbox } : { data: NO_MESSAGES, mailboxId: null };
    dispatch(messageActions.setDataForMailbox(shown));
  };
