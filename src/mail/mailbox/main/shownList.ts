import type { MailboxMessagesPage } from '@/mail/records';
import type { AppThunk } from '@/store/state';
import { messageApi } from '../../lists/messageApi';
import { selectAllMailQuery } from '../../lists/messageListSelectors';
import { messageActions } from '../../lists/messageSlice';

/** For so long a folder's first page counts as the service's last word. */
const FRESH_MS = 60_000;

const NO_MESSAGES: MailboxMessagesPage = { total: 0, results: [] };

/** Makes a selector; keep it, or every change of the store is taken for one of the page. */
export const selectFirstPage = (mailbox: string, params: string) =>
  messageApi.endpoints.getMailboxMessagesPage.select({ mailbox, params });

type FirstPage = ReturnType<ReturnType<typeof selectFirstPage>>;

/** Whether the page says what the folder holds, be it nothing. */
export function isFirstPageKnown({ data, isSuccess }: FirstPage, hasFilter: boolean): boolean {
  if (data?.results.length) return true;
  return !hasFilter && isSuccess && !data.total;
}

export const isFirstPageFresh = ({ isSuccess, fulfilledTimeStamp }: FirstPage, now: number): boolean =>
  isSuccess && fulfilledTimeStamp !== undefined && now - fulfilledTimeStamp < FRESH_MS;

/** Brings a folder just selected into the list's place: its cached first page, or nothing, but never another's mail. */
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
      // What is known of other folders outlives the list.
      dispatch(messageActions.markMailboxesStale(staleMailboxIds));
    }
    dispatch(messageActions.setFilter('all'));
  };

/** Another filter or address was chosen: what is cached for it, or an empty list until the service answers. */
export const showQuery =
  (mailbox: string, params: string): AppThunk<void> =>
  (dispatch, getState) => {
    const state = getState();
    const list = messageApi.endpoints.getMessages.select({ mailbox, params, isValidating: false })(state);
    const data = selectFirstPage(mailbox, params)(state).data ?? list.data ?? NO_MESSAGES;
    dispatch(messageActions.setDataForMailbox({ data, mailboxId: mailbox }));
  };
