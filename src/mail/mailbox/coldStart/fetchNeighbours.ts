import { guardAccount } from '@/accounts/accountGuard';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { messageApi } from '@/mail/lists/messageApi';
import { selectAllMailQuery } from '@/mail/lists/messageListSelectors';
import { endStaleness } from '@/mail/lists/messageQueries';
import { messageActions } from '@/mail/lists/messageSlice';
import type { AppThunk } from '@/store/state';

const PAGER_PREFETCH_RADIUS = 2;
/** The pause between two requests lets the user's own requests go first. */
const NEIGHBOUR_PREFETCH_GAP_MS = 40;

/** The places around `center`: the nearest first, and of two equally near ones the following before the preceding. */
export function collectMailboxPagerWindowIndices(center: number, count: number, radius: number): number[] {
  if (center < 0 || center >= count) return [];
  const steps = Array.from({ length: radius }, (_, index) => index + 1);
  const places = [center, ...steps.flatMap((step) => [center + step, center - step])];
  return places.filter((place) => place >= 0 && place < count);
}

/**
 * Loads the first pages of the folders beside the committed one, so that the next swipe shows them at once. Skips pages
 * that are in the cache and up to date. The returned function stops the loading.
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
      // The screen itself loads the committed folder's list.
      if (mailbox === selected?.id || !isWanted(mailbox, params)) continue;
      // Before the request: an event that arrives during it marks the folder as stale again.
      endStaleness({ dispatch, getState }, { mailbox, params });
      const { isSuccess } = await dispatch(
        messageApi.endpoints.getMailboxMessagesPage.initiate({ mailbox, params }, ASK_SERVICE),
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
