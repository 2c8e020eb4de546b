import { guardAccount } from '@/accounts/accountGuard';
import { ANEW } from '@/api/anew';
import type { AppThunk } from '@/store/state';
import { messageApi } from '../../lists/messageApi';
import { selectAllMailQuery } from '../../lists/messageListSelectors';
import { endStaleness } from '../../lists/messageQueries';
import { messageActions } from '../../lists/messageSlice';

const PAGER_PREFETCH_RADIUS = 2;
/** Between two requests, so that what the user does meanwhile comes first. */
const NEIGHBOUR_PREFETCH_GAP_MS = 40;

/** The places around one, the nearest first and onwards before back. */
export function collectMailboxPagerWindowIndices(center: number, count: number, radius: number): number[] {
  if (center < 0 || center >= count) return [];
  const steps = Array.from({ length: radius }, (_, index) => index + 1);
  const places = [center, ...steps.flatMap((step) => [center + step, center - step])];
  return places.filter((place) => place >= 0 && place < count);
}

/**
 * Reads the first pages of the folders beside the committed one, so that the next swipe finds them: those that are
 * missing, and those that are older than what is known of their folder. Returns the end of it.
 */
export const fetchNeighbours = (): AppThunk<() => void> => (dispatch, getState) => {
  let isCancelled = false;
  const guard = guardAccount(getState);
  const { data: folders, selected } = getState().mailbox;
  const center = Math.max(
    0,
    folders.findIndex(({ id }) => id === selected?.id),
  );

  const isWanted = (mailbox: string, params: string) => {
    const { data, status } = messageApi.endpoints.getMailboxMessagesPage.select({ mailbox, params })(
      getState(),
    );
    const isStale = getState().message.staleMailboxIds.includes(mailbox);
    return status !== 'pending' && (data === undefined || isStale);
  };

  const run = async () => {
    for (const place of collectMailboxPagerWindowIndices(center, folders.length, PAGER_PREFETCH_RADIUS)) {
      if (isCancelled || !guard.isCurrent()) return;
      const mailbox = folders[place]!.id;
      const params = selectAllMailQuery(getState());
      // The committed folder's list is read by whoever shows it.
      if (mailbox === selected?.id || !isWanted(mailbox, params)) continue;
      // Before the request, so that an event meanwhile is not forgotten with it.
      endStaleness({ dispatch, getState }, { mailbox, params });
      const { isSuccess } = await dispatch(
        messageApi.endpoints.getMailboxMessagesPage.initiate({ mailbox, params }, ANEW),
      );
      if (!guard.isCurrent()) return;
      if (!isSuccess) dispatch(messageActions.markMailboxesStale([mailbox]));
      await new Promise((resolve) => setTimeout(resolve, NEIGHBOUR_PREFETCH_GAP_MS));
    }
  };
  void run();
  return () => {
    isCancelled = true;
  };
};
