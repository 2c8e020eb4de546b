/*
 * Runs the reader's Trash action and its undo against a local mail service, and checks that
 * undoing leaves the read state of each message in the thread as it was. The change is caught
 * instead of being sent with an undo option on screen, so the test can undo it at a chosen moment.
 */
import { afterAll, expect, test, vi } from 'vitest';

/**
 * `vi.hoisted` runs before the static imports below, so the service is already up when they load.
 * That is why the helper is imported dynamically inside.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { INBOX, startMailSession } from '@/api/testing/mailSession';
import { getMailChanges, type PendingChange } from '@/mail/changes';
import { disposeMailboxesSocket } from '@/mail/live';
import type { StoreAccess } from '@/store/state';
import { selectHaptics } from '@/ui/hooks/haptics';
import { createReaderActions } from './readerActions';

afterAll(() => service.close());

test('a reply that nobody has opened stays unread when its thread goes to Trash and comes back', async () => {
  const session = await startMailSession(service);
  const { getState } = session.store;
  const sent: PendingChange[] = [];
  const actions = createReaderActions({
    mail: {
      ...getMailChanges(session.store as unknown as StoreAccess),
      // Comes after the spread, so it replaces the real function.
      sendWithUndo: (change) => void sent.push(change),
      tellFailure: (change) => change,
    },
    getFolders: () => getState().mailbox.data,
    findListRow: ({ thread }) => session.getMail().data.results.find((row) => row.thread === thread),
    getCurrent: (message) => message,
    getHaptics: () => selectHaptics(getState()),
    leave: () => {},
    follow: () => {},
  });
  // Taken before the new reply is delivered, so this row is older than the thread's latest state.
  const message = session.findRow(93)!;
  await session.connect();
  const { uid } = await session.deliver({ thread: message.thread });
  await session.settle();
  actions.trash({ message, full: undefined, isOpenMessage: true });
  await sent[0]?.undo();
  await service.finishRequests();
  disposeMailboxesSocket();

  // Asks the service itself through a separate client, so the result doesn't depend on what the
  // store believes.
  const alice = await service.signedIn('alice');
  const isSeen = async (id: number) => (await alice.get(`/v1/mailboxes/${INBOX}/messages/${id}`)).body.seen;
  expect([await isSeen(93), await isSeen(uid)]).toEqual([true, false]);
});
