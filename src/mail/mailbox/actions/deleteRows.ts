import type { ApiError } from '@/api/types';
import { messageApi } from '../../lists/messageApi';
import type { EmailListItem } from '../rows/emailListItem';
import type { ActionContext, ActionOrigin } from './actionContext';
import { takeRows } from './shownRows';

/** What is gone already needs no deleting. */
const isDone = (error: unknown) => error === undefined || (error as ApiError).status === 404;

interface Deletion {
  /** The rows that come back when it is refused. */
  ids: number[];
  run: () => Promise<boolean>;
}

/** Takes rows away at once and sends what deletes them. Those that the service keeps come back. */
async function deleteRows(
  context: ActionContext,
  origin: ActionOrigin,
  deletions: readonly Deletion[],
  getFailure: (count: number) => string,
): Promise<void> {
  const putBack = takeRows(
    context,
    origin,
    deletions.flatMap(({ ids }) => ids),
  );
  const refused: number[] = [];
  await Promise.all(
    deletions.map(async ({ ids, run }) => {
      if (!(await run())) refused.push(...ids);
    }),
  );
  if (refused.length === 0 || !origin.account.isCurrent()) return;
  putBack(refused);
  context.getHaptics().triggerError();
  context.showError(getFailure(refused.length));
}

const createMessageDeletion =
  ({ dispatch }: ActionContext, mailbox: string) =>
  async (message: number): Promise<boolean> => {
    const request = messageApi.endpoints.deleteMessage.initiate({ mailbox, message }, { track: false });
    return isDone((await dispatch(request)).error);
  };

/** A row of Drafts stands for every draft of its thread. */
export function discardDrafts(
  context: ActionContext,
  origin: ActionOrigin,
  rows: readonly EmailListItem[],
): Promise<void> {
  const deleteMessage = createMessageDeletion(context, origin.folder.id);
  const deletions = rows.map(({ id, draftIds }) => ({
    ids: [Number(id)],
    run: async () => {
      const drafts = draftIds?.length ? draftIds : [Number(id)];
      return (await Promise.all(drafts.map(deleteMessage))).every(Boolean);
    },
  }));
  return deleteRows(context, origin, deletions, (count) =>
    count > 1 ? 'Failed to discard drafts' : 'Failed to discard draft',
  );
}

/** A row that stands for a thread takes all of the thread's messages in this folder along. */
export function deleteForever(
  context: ActionContext,
  origin: ActionOrigin,
  rows: readonly EmailListItem[],
): Promise<void> {
  const mailbox = origin.folder.id;
  const deleteMessage = createMessageDeletion(context, mailbox);
  const isThread = ({ threadId, threadSize = 1 }: EmailListItem) => Boolean(threadId) && threadSize > 1;
  const threadRows = rows.filter(isThread);
  const deletions: Deletion[] = rows
    .filter((row) => !isThread(row))
    .map(({ id }) => ({ ids: [Number(id)], run: () => deleteMessage(Number(id)) }));
  if (threadRows.length > 0) {
    const threads = [...new Set(threadRows.map(({ threadId }) => threadId!))];
    deletions.push({
      ids: threadRows.map(({ id }) => Number(id)),
      run: async () => {
        const request = messageApi.endpoints.deleteThreads.initiate({ mailbox, threads }, { track: false });
        return isDone((await context.dispatch(request)).error);
      },
    });
  }
  return deleteRows(context, origin, deletions, (count) =>
    count > 1 ? 'Failed to delete messages' : 'Failed to delete message',
  );
}
