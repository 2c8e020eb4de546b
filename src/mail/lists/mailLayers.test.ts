/*
 * Tests the folder and message layers together: a store sends its requests to a local service, and
 * the tests look at the slices, the request cache and the caches on the device. Each test begins
 * with a reset service, empty device caches, a new store and one signed-in user whose folders are
 * loaded, which also selects the inbox. `service.dev` acts on the service from outside, by adding
 * mail or by rules that hold or fail matching requests.
 */
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';

/**
 * Vitest runs hoisted code before the static imports, so the service has started before the
 * modules of the store are loaded.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { switchActiveAccount } from '@/accounts/resets';
import { aliasActions } from '@/addresses/aliases/aliasSlice';
import { ASK_SERVICE } from '@/api/freshAnswers';
import { createTestStore } from '@/api/testing/createTestStore';
import { messageBodyCache } from '@/mail/bodies/messageBodyCache';
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import { mailboxApi } from '@/mail/folders/mailboxApi';
import { mailboxActions } from '@/mail/folders/mailboxSlice';
import { messageApi } from './messageApi';
import { messageActions } from './messageSlice';

const INBOX = 'alice-inbox';
const { getMailboxes, refreshMailboxes, createMailbox, deleteMailbox } = mailboxApi.endpoints;
const {
  getMessages,
  getMailboxMessagesPage,
  refreshMessages,
  getMessage,
  getThreads,
  updateMessages,
  getTemplateBody,
} = messageApi.endpoints;

let store: ReturnType<typeof createTestStore>;

const signIn = (userId: string) =>
  store.dispatch(userActions.registerAuthSession({ userId, accessToken: `legacy-${userId}` }));
const getMail = () => store.getState().message;
const getSelected = () => store.getState().mailbox.selected?.id;
/**
 * An id that the list doesn't have clears the selection.
 */
const select = (id: string) => {
  const folder = store.getState().mailbox.data.find((mailbox) => mailbox.id === id);
  store.dispatch(mailboxActions.setSelected(folder ?? null));
};
const loadFolders = (mailbox = '') => store.dispatch(getMailboxes.initiate({ mailbox }, ASK_SERVICE));
const loadList = (mailbox = INBOX, params = '') =>
  store.dispatch(getMessages.initiate({ mailbox, params }, ASK_SERVICE));
/**
 * Looks into the request cache, not at the list on screen. Undefined when nothing is cached for
 * exactly these arguments.
 */
const readPage = (mailbox = INBOX, params = '') =>
  getMailboxMessagesPage.select({ mailbox, params })(store.getState()).data;
/**
 * Folder and query joined in one text: the inbox without a query gives "alice-inbox".
 */
const coldStart = () =>
  folderColdStartCache.getPages('u_alice').map(({ mailbox, params }) => mailbox + params);

/** Holds the next matching request until the returned function is called. */
async function holdNext(path: string) {
  // The rule applies to one request only, so a second one to the same path gets its answer while
  // the first still waits.
  const { body } = await service.dev('POST', '/rules', { path, times: 1, hold: true });
  return () => service.dev('DELETE', `/rules/${body.id}`);
}

beforeEach(async () => {
  await service.reset();
  // These caches live outside the store, so a new store alone would leave them with the pages of
  // the previous test.
  folderColdStartCache.clear();
  messageBodyCache.clear();
  store = createTestStore();
  store.dispatch(userActions.clean());
  signIn('u_alice');
  await loadFolders();
});
afterAll(() => service.close());

describe('the folder list', () => {
  test('selects the inbox once, and afterwards never takes the user’s folder away', async () => {
    expect(getSelected()).toBe(INBOX);
    select('alice-travel');
    await loadFolders();
    await loadFolders('alice-sent');
    expect(getSelected()).toBe('alice-travel');
  });

  test('selects the whole inbox when the selected folder is gone', async () => {
    select('alice-later');
    // A filter is set so that its reset can be seen below: it was chosen for the folder that goes.
    store.dispatch(messageActions.setFilter(['unread']));
    await store.dispatch(deleteMailbox.initiate({ id: 'alice-later' }));
    await store.dispatch(refreshMailboxes.initiate());
    expect(getSelected()).toBe(INBOX);
    expect(getMail().filter).toBe('all');
  });

  test('changes nothing in the store if it hasn’t changed', async () => {
    const { data, selected } = store.getState().mailbox;
    await loadFolders();
    await store.dispatch(refreshMailboxes.initiate());
    // `toBe` asks for the same objects. Equal copies would pass `toEqual`, but would look like a
    // change to whatever compares by reference.
    expect(store.getState().mailbox.data).toBe(data);
    expect(store.getState().mailbox.selected).toBe(selected);
  });

  test('with a new folder keeps the records and the order of the others', async () => {
    // The reversed order differs from the one the service sends, so a refresh that simply took
    // over the answer would fail here.
    const reversed = [...store.getState().mailbox.data].reverse();
    store.dispatch(mailboxActions.setData(reversed));
    await store.dispatch(createMailbox.initiate({ path: 'Plans' }));
    await store.dispatch(refreshMailboxes.initiate());
    const { data } = store.getState().mailbox;
    expect(data.slice(0, -1)).toEqual(reversed);
    // The comparison above accepts copies; this one shows that the record itself was kept.
    expect(data[0]).toBe(reversed[0]);
    expect(data.at(-1)?.name).toBe('Plans');
    expect(folderColdStartCache.getMailboxes('u_alice')).toEqual(data);
  });

  test('with other unread mail in the folder on screen reads its list, keeping what was scrolled to', async () => {
    await loadList();
    const params = `?cursor=${getMail().data.nextCursor}`;
    // Adds the second page, so that 30 and 30 rows are on screen.
    await store.dispatch(refreshMessages.initiate({ mailbox: INBOX, params, isCursorPagination: true }));
    expect(getMail().data.results).toHaveLength(60);
    const { results } = getMail().data;

    const from = { name: 'Zoe', address: 'zoe@example.com' };
    await service.dev('POST', '/messages', { to: 'alice', from, subject: 'Hello' });
    await loadFolders(INBOX);
    // Loading the folders doesn't wait for the list that it causes to be read, hence the polling.
    await expect.poll(() => getMail().data.results).toHaveLength(61);
    expect(getMail().data.results[0]?.subject).toBe('Hello');
    // The new message takes place 0, so the former rows 0 and 59 now stand at 1 and 60, still as
    // the same objects.
    expect(getMail().data.results[1]).toBe(results[0]);
    expect(getMail().data.results[60]).toBe(results[59]);
  });
});

describe('a list page', () => {
  test('is shown, given to the pager and stored for the next start', async () => {
    // Marked as stale beforehand, so that the empty `staleMailboxIds` below proves that loading
    // removed the mark.
    store.dispatch(messageActions.markMailboxesStale([INBOX]));
    const { data } = await loadList();
    expect(data?.results).toHaveLength(30);
    expect(getMail()).toMatchObject({ dataMailboxId: INBOX, staleMailboxIds: [], isValidating: false });
    expect(getMail().data).toBe(data);
    expect(readPage()).toBe(data);
    expect(coldStart()).toEqual([INBOX]);
    await loadList();
    // A second answer with the same content must not replace the object on screen.
    expect(getMail().data).toBe(data);
  });

  test('for a folder that is no longer on screen leaves the list there alone', async () => {
    // The inbox's answer is held until the other folder is on screen, so that it arrives too late
    // to be shown.
    const release = await holdNext('alice-inbox/messages');
    const loading = loadList();
    select('alice-sent');
    await loadList('alice-sent');
    await release();
    await loading;
    expect(getMail().dataMailboxId).toBe('alice-sent');
    // The late page still reaches the request cache, where the pager finds it.
    expect(readPage()?.results).toHaveLength(30);
    const refreshed = await store.dispatch(refreshMessages.initiate({ mailbox: INBOX, params: '' }));
    expect(refreshed.data?.total).toBe(91);
    expect(getMail().dataMailboxId).toBe('alice-sent');
  });

  test('read under a filter or for an address is not kept for the next start, unless that address is chosen', async () => {
    store.dispatch(messageActions.setFilter(['unread']));
    await loadList(INBOX, '?seen=false');
    expect(getMail().data.results.every(({ seen }) => !seen)).toBe(true);
    expect(coldStart()).toEqual([]);
    store.dispatch(messageActions.setFilter('all'));
    // The stub has nothing but an id; the cast gets it past the type of a full address.
    store.dispatch(aliasActions.setSelected({ id: 'ad_alice_news' } as never));
    await loadList(INBOX, '?address=ad_alice_news');
    // With an address chosen, the page for the empty query is not the one to start with, so only
    // the address's page is stored.
    await loadList(INBOX, '');
    expect(coldStart()).toEqual([`${INBOX}?address=ad_alice_news`]);
  });

  test('that continues a list is added only at the list’s end', async () => {
    const { data } = await loadList();
    const next = { mailbox: INBOX, params: `?cursor=${data?.nextCursor}`, isCursorPagination: true };
    await store.dispatch(refreshMessages.initiate(next));
    expect(getMail().data.results).toHaveLength(60);
    // The same page once more. The list no longer ends where this cursor continues, so 60 rows
    // stay and don't become 90.
    await store.dispatch(refreshMessages.initiate(next));
    expect(getMail().data.results).toHaveLength(60);

    // The third page is held while the list is read anew from its start. When it arrives, the 60
    // rows that it continued are gone, and the 30 new ones must stay alone.
    const release = await holdNext('cursor=');
    const params = `?cursor=${getMail().data.nextCursor}`;
    const loading = store.dispatch(refreshMessages.initiate({ ...next, params }));
    await loadList();
    await release();
    await loading;
    expect(getMail().data.results).toHaveLength(30);
    // `next` is the second page of the former list; the pager must not find it after the new
    // reading.
    expect(readPage(INBOX, next.params)).toBeUndefined();
  });

  test('of an account that is no longer active is dropped', async () => {
    signIn('u_bob');
    // The second sign-in comes first and the switch back after it, so that the request starts
    // under the first account and ends under the other.
    switchActiveAccount(store.dispatch, 'u_alice');
    const release = await holdNext('alice-inbox/messages');
    const loading = loadList();
    switchActiveAccount(store.dispatch, 'u_bob');
    await release();
    await loading;
    // The answer must leave no trace in any of three places: the screen, the request cache and the
    // device.
    expect(getMail().dataMailboxId).toBeNull();
    expect(readPage()).toBeUndefined();
    expect(coldStart()).toEqual([]);
  });

  test('that can’t be loaded leaves the list as it is, and the refresh reports the failure', async () => {
    await loadList();
    const { data } = getMail();
    // Keeps the expected error out of the test output and records it for the check below.
    const log = vi.spyOn(console, 'error').mockImplementation(() => {});
    await service.dev('POST', '/rules', { path: 'alice-inbox/messages', status: 500 });
    await store.dispatch(refreshMessages.initiate({ mailbox: INBOX, params: '' }));
    expect(getMail().data).toBe(data);
    expect(getMail().isValidating).toBe(false);
    expect(log).toHaveBeenCalledWith('[refreshMessages] failed', expect.objectContaining({ status: 500 }));
    log.mockRestore();
  });
});

describe('a message', () => {
  const load = (id: number) => store.dispatch(getMessage.initiate({ mailbox: INBOX, id }, ASK_SERVICE));

  test('has the read mark of its row, and is stored on the device', async () => {
    await loadList();
    const messages = [{ mailbox: INBOX, uid: 94 }];
    // The mark is set by an action of the slice and not by a request, so the opened message has to
    // take it from its row.
    store.dispatch(
      messageActions.updateMessageFlags({
        messages,
        updates: { seen: true },
        currentMailboxId: INBOX,
        filter: 'all',
      }),
    );
    await load(94);
    expect(getMessage.select({ mailbox: INBOX, id: 94 })(store.getState()).data?.seen).toBe(true);
    expect(messageBodyCache.get('u_alice', INBOX, 94)).toMatchObject({ id: 94, seen: true });
  });

  test('between users shows its encrypted text and isn’t stored on the device', async () => {
    const { data } = await load(95);
    // The encrypted text itself stands in for the body, as the only part of `html`.
    expect(data?.html).toEqual([data?.text]);
    expect(messageBodyCache.get('u_alice', INBOX, 95)).toBeNull();
  });

  test('in a thread says how it is encrypted', async () => {
    const { data } = await store.dispatch(getThreads.initiate({ threadId: 't_alice_95' }));
    expect(data?.results[0]?.encryptionType).toBe('v2v');
  });

  test('is changed at the service, and the folders’ counters are loaded if requested', async () => {
    // The first folder is the inbox here. Message 94 is unread at the start, so marking it lowers
    // the counter by exactly one.
    const unseen = () => store.getState().mailbox.data[0]?.unseen;
    const before = unseen()!;
    const messages = [{ thread: 't_alice_94', mailbox: INBOX, uid: 94 }];
    const answer = await store.dispatch(updateMessages.initiate({ messages, seen: true, isRefresh: true }));
    expect(answer.error).toBeUndefined();
    await store.dispatch(refreshMailboxes.initiate());
    expect(unseen()).toBe(before - 1);
  });
});

describe('a system message', () => {
  test('is written by the client, in the list and when opened', async () => {
    const subject = 'Did you log in from a new device?';
    const { data } = await loadList();
    expect(data?.results.find(({ id }) => id === 92)?.subject).toBe(subject);
    const opened = await store.dispatch(getMessage.initiate({ mailbox: INBOX, id: 92 }, ASK_SERVICE));
    // The opened message needs the client's body as well as its subject, with the place of the
    // login filled in.
    expect(opened.data).toMatchObject({ subject, html: [expect.stringContaining('Oslo, Norway (approx.)')] });
  });

  // The number is how many requests are expected: none to the first host, one to the second.
  test.each([
    ['https://evil.example/a.html', 0],
    ['https://content.vorlix.example/a.html', 1],
  ])('requests a body at %s %i times, and is empty if that fails', async (url, times) => {
    // Every request fails, so both cases end with an empty text and only the number of calls tells
    // them apart.
    const request = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new Error('no network'));
    const { data } = await store.dispatch(getTemplateBody.initiate(url));
    expect([data, request.mock.calls.length]).toEqual(['', times]);
    request.mockRestore();
  });
});
