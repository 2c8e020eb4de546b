/*
 * Gives a test a signed-in mail client: the application's own store, connected to the local
 * service by real requests and, on demand, a socket. The setup resets the service, registers the
 * account, reads the folders and opens the inbox, in that order. The returned helpers share this
 * one store, `service` and the `notify` mock. Only the socket is given `notify`, so `settle` needs
 * an earlier `connect` or `openSocket`; otherwise its first wait runs into the time limit.
 */
import { expect, vi } from 'vitest';
import { userActions } from '@/accounts/authSlice';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { mailboxActions } from '@/mail/folders/mailboxSlice';
import { messageApi } from '@/mail/lists/messageApi';
import { messageActions } from '@/mail/lists/messageSlice';
import type { MessageFilter } from '@/mail/lists/types';
import { createMailboxesSocket, getSocketInstance } from '@/mail/live';
import type { AppDispatch } from '@/store/state';
import { ASK_SERVICE } from '../freshAnswers';
import { createTestStore } from './createTestStore';
import type { startLocalService } from './localService';

export const INBOX = 'alice-inbox';
export const FOLDERS_REQUEST = 'GET /v1/mailboxes';
export const INBOX_REQUEST = `GET /v1/mailboxes/${INBOX}/messages`;

/** The limit is long, so that a busy machine doesn't fail a test. */
export const eventually = <T>(check: () => T | Promise<T>) => vi.waitFor(check, { timeout: 20_000 });

/** Signs in Alice in a store of her own, with her inbox open. */
export async function startMailSession(service: Awaited<ReturnType<typeof startLocalService>>) {
  await service.reset();
  const store = createTestStore();
  const notify = vi.fn();
  const getMail = () => store.getState().message;
  // Compares whole log lines, query included: `GET /v1/mailboxes?x=1` doesn't count as `GET
  // /v1/mailboxes`.
  const countOf = async (line: string) => (await service.log()).filter((entry) => entry === line).length;

  async function open(mailbox: string, filter: MessageFilter = 'all', params = '') {
    // Looks only in the folders that the store already has. An unknown id selects null, but its
    // messages are still requested.
    const folder = store.getState().mailbox.data.find(({ id }) => id === mailbox);
    store.dispatch(mailboxActions.setSelected(folder ?? null));
    store.dispatch(messageActions.setFilter(filter));
    await store.dispatch(messageApi.endpoints.getMessages.initiate({ mailbox, params }, ASK_SERVICE));
  }

  const openSocket = () => (store.dispatch as AppDispatch)(createMailboxesSocket({ notify }));

  store.dispatch(userActions.clean());
  store.dispatch(userActions.registerAuthSession({ userId: 'u_alice', accessToken: 'legacy-u_alice' }));
  // Must come before `open`, which finds the inbox among the folders read here.
  await store.dispatch(mailboxApi.endpoints.getMailboxes.initiate({ mailbox: '' }));
  await open(INBOX);

  return {
    store,
    notify,
    getMail,
    countOf,
    open,
    openSocket,
    ids: () => getMail().data.results.map(({ id }) => id),
    findRow: (id: number) => getMail().data.results.find((row) => row.id === id),
    // Reads the cache entry for exactly these arguments and sends nothing. The result is undefined
    // if that page hasn't been read.
    readPage: (mailbox: string, params = '') =>
      messageApi.endpoints.getMailboxMessagesPage.select({ mailbox, params })(store.getState()).data,

    async deliver(more: object = {}) {
      const from = { name: 'Zoe', address: 'zoe@example.com' };
      // `more` comes last, so a test can replace any of the defaults, even the recipient.
      const message = { to: 'alice', from, subject: 'Hello', ...more };
      return (await service.dev('POST', '/messages', message)).body as { uid: number; thread: string };
    },

    /** Waits until all events so far have been applied and the folders have been read again. */
    async settle() {
      const send = (name: string) => service.dev('POST', '/events', { userId: 'u_alice', name });
      // Events arrive in order, so this one's notification comes after all earlier events.
      const heard = notify.mock.calls.length;
      await send('profile.changed');
      await eventually(() => expect(notify.mock.calls.length).toBeGreaterThan(heard));
      // Counted after the earlier events but before the next one is sent. If the log has 3
      // readings now, the wait below needs at least 4.
      const readings = await countOf(FOLDERS_REQUEST);
      await send('mailboxes');
      await eventually(async () => {
        // A request can be in the log before its answer is in the store, so the busy flags are
        // checked as well.
        const hasRead = (await countOf(FOLDERS_REQUEST)) > readings;
        const isBusy = store.getState().mailbox.isValidating || getMail().isValidating;
        expect([hasRead, isBusy]).toEqual([true, false]);
      });
    },

    /** Connects, and waits until everything has been read that follows a new connection. */
    async connect() {
      openSocket();
      // Without this wait, the next check could pass at once, because nothing is being read before
      // the connection exists.
      await eventually(() => expect(getSocketInstance()?.connected).toBe(true));
      await eventually(() => expect(getMail().isValidating).toBe(false));
    },
  };
}

export type MailSession = Awaited<ReturnType<typeof startMailSession>>;
