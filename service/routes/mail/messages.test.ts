/*
 * Tests reading, filtering, flagging, moving and deleting mail through the HTTP interface, mostly
 * as alice. The expected ids and totals describe the mail that alice starts with, so a change to
 * that data means changing the numbers here. The helpers fetch a folder by name or walk through
 * the pages of the inbox. Where ownership matters, bob asks for the same thing and must be turned
 * away.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import type { TestClient } from '../../testing/client';
import { startFreshService } from '../../testing/freshService';

const service = await startFreshService();
let alice: TestClient;
beforeEach(async () => {
  alice = await service.signedIn('alice');
});

const INBOX = '/v1/mailboxes/alice-inbox/messages';

/**
 * Reads the list anew on each call, so the counts show the state after the latest move.
 */
async function folder(name: string) {
  const { body } = await alice.get('/v1/mailboxes');
  return body.results.find((entry: { name: string }) => entry.name === name);
}

/**
 * Follows nextCursor until a page has none. The first page is fetched before the loop, so even an
 * empty list gives one page.
 */
async function allPages(query = '') {
  const pages = [(await alice.get(`${INBOX}?${query}`)).body];
  while (pages.at(-1).nextCursor) {
    pages.push((await alice.get(`${INBOX}?${query}&cursor=${pages.at(-1).nextCursor}`)).body);
  }
  return pages;
}

describe('lists', () => {
  test('show one row for each conversation, newest first, over all pages', async () => {
    const pages = await allPages();
    const rows = pages.flatMap((page) => page.results);
    // Three full pages of 30 and one row make 91, and the total stays the same on each page. Rows
    // are conversations, so 91 is lower than the 95 messages in the folder.
    expect(pages.map((page) => page.results.length)).toEqual([30, 30, 30, 1]);
    expect(pages.map((page) => page.total)).toEqual([91, 91, 91, 91]);
    expect(rows.slice(0, 6).map((row) => [row.id, row.threadSize])).toEqual([
      [95, 1],
      [94, 1],
      [93, 3],
      [92, 1],
      [91, 1],
      [90, 1],
    ]);
    // The size counts the whole conversation, although the list shows a single row for it.
    expect(rows.find((row) => row.id === 88).threadSize).toBe(8);
    // sort() compares the dates as text, so this holds for a format whose text order is the order
    // in time.
    expect(rows.map((row) => row.idate)).toEqual(
      rows
        .map((row) => row.idate)
        .sort()
        .reverse(),
    );
    // As many different conversations as rows: none appears on two pages.
    expect(new Set(rows.map((row) => row.thread)).size).toBe(91);
  });

  test('neither repeat nor hide a row when mail arrives between two pages', async () => {
    const first = (await alice.get(INBOX)).body;
    const from = { name: 'New', address: 'new@one.example' };
    // Arrives after the first page was read. If pages were counted by position, the last row of
    // page one would move down and appear again on page two.
    await service.dev('POST', '/messages', { to: 'alice', from, subject: 'New', text: 'Hello' });
    const second = (await alice.get(`${INBOX}?cursor=${first.nextCursor}`)).body;
    expect(second.results[0].id).toBe(first.results.at(-1).id - 1);
    // Going back gives the same rows as before, without the new mail at the top.
    const back = (await alice.get(`${INBOX}?cursor=${second.prevCursor}`)).body;
    expect(back.results.map((row: { id: number }) => row.id)).toEqual(
      first.results.map((row: { id: number }) => row.id),
    );
  });

  // The first search is in capitals while the subject is "Invoice 117", so case must not matter.
  // The last query shows that filters narrow each other: 14 unread rows become 2.
  test.each([
    ['seen=false', 14],
    ['flagged=true', 3],
    ['encrypted=true', 5],
    ['address=ad_alice_news', 1],
    ['search=INVOICE%20117', 1],
    ['search=budget.xlsx', 1],
    ['search=4711', 0],
    ['seen=false&hasAttachments=true', 2],
  ])('?%s gives %i rows', async (query, total) => {
    expect((await alice.get(`${INBOX}?${query}`)).body.total).toBe(total);
  });

  test('show a star for a conversation when any of its messages has one; each message shows only its own', async () => {
    // Message 203 lies in the sent folder but belongs to the conversation that the inbox shows as
    // row 93. Starring it raises the starred rows from three to four.
    const messages = [{ thread: 't_alice_71', mailbox: 'alice-sent', uid: 203 }];
    await alice.send('PATCH', '/v1/mailboxes/messages', { body: { messages, flagged: true } });
    const { body } = await alice.get(`${INBOX}?flagged=true`);
    expect(body.results.map(({ id, flagged }: { id: number; flagged: boolean }) => [id, flagged])).toEqual([
      [93, true],
      [90, true],
      [69, true],
      [44, true],
    ]);
    // The row had the star on behalf of message 203; message 93 itself stays without one.
    expect((await alice.get(`${INBOX}/93`)).body.flagged).toBe(false);
  });

  test('refuse an invalid cursor and an unknown filter', async () => {
    expect((await alice.get(`${INBOX}?cursor=abc`)).body.error).toBe('Invalid cursor');
    // A misspelt filter must fail loudly, since ignoring it would return an unfiltered list.
    expect((await alice.get(`${INBOX}?unread=true`)).body.details).toEqual(['unread is not a known field']);
  });

  // Five drafts give four rows, because 303 and 302 belong to one conversation.
  test('gather the drafts of one conversation in one row', async () => {
    const { body } = await alice.get('/v1/mailboxes/alice-drafts/messages');
    expect(body.results.map((row: { draftIds: number[] }) => row.draftIds)).toEqual([
      [305],
      [304],
      [303, 302],
      [301],
    ]);
  });
});

describe('a message', () => {
  test('is complete, and its pictures have addresses that the client can reach', async () => {
    const { body } = await alice.get(`${INBOX}/86`);
    // The port differs between runs, so only the path is captured and requested through the test
    // client.
    const picture = /http:\/\/127\.0\.0\.1:\d+(\/content\/mail\/[^"]+)/.exec(body.html[0]);
    expect((await alice.get(picture![1]!)).headers.get('content-type')).toBe('image/png');
    // Fetching a message must not mark it as read.
    expect(body.seen).toBe(false);
  });

  test('lists its drafts until the client detaches them', async () => {
    const drafts = async () =>
      (await alice.get(`${INBOX}/56`)).body.draftReferences.map((draft: { id: number }) => draft.id);
    expect(await drafts()).toEqual([302, 303]);
    const messages = [{ thread: 't_alice_56', mailbox: 'alice-inbox', uid: 56 }];
    await alice.send('PATCH', '/v1/mailboxes/messages', { body: { messages, detachDraftReference: true } });
    expect(await drafts()).toEqual([]);
  });

  test('returns its files unchanged, and only to its owner', async () => {
    const { body } = await alice.get(`${INBOX}/90`);
    for (const file of body.attachments) {
      const path = `${INBOX}/90/attachments/${file.id}`;
      expect(Number((await alice.get(path)).headers.get('content-length'))).toBe(file.size);
    }
    const bob = await service.signedIn('bob');
    // The answer is 403 and not 404, because the route checks for a folder of another user before
    // it looks for the message.
    expect((await bob.get(`${INBOX}/90/attachments/${body.attachments[0].id}`)).status).toBe(403);
  });
});

describe('moves', () => {
  test('of a conversation leave its sent messages in their folder, and can be moved back', async () => {
    const move = (destination: string) =>
      alice.send('PUT', '/v1/mailboxes/messages', { body: { destination, threads: ['t_alice_71'] } });
    expect((await move('alice-trash')).status).toBe(200);
    // Two messages leave the inbox, 95 - 2 = 93, while the sent folder keeps its 12.
    expect([
      (await folder('INBOX')).total,
      (await folder('Sent Mail')).total,
      (await folder('Trash')).total,
    ]).toEqual([93, 12, 6]);
    await move('alice-inbox');
    expect((await folder('INBOX')).total).toBe(95);
  });

  // Ids are unique within a folder, not across folders. The sent folder already has a message 90,
  // so the moved one becomes 1001 and the old 90 stays untouched.
  test('give a message a new id when the folder already has its old one', async () => {
    const batch = [{ mailbox: 'alice-inbox', uid: 90, sourceMailbox: 'alice-inbox' }];
    await alice.send('PUT', '/v1/mailboxes/messages', { body: { destination: 'alice-sent', batch } });
    expect((await alice.get(`${INBOX}/90`)).status).toBe(404);
    expect((await alice.get('/v1/mailboxes/alice-sent/messages/1001')).body.subject).toBe('Invoice 117');
    expect((await alice.get('/v1/mailboxes/alice-sent/messages/90')).body.subject).toBe('Photos for you');
  });

  // An id that matches no conversation is dropped, and a request with nothing left to move gets a
  // 404.
  test('without any message are refused', async () => {
    const body = { destination: 'alice-trash', threads: [''] };
    expect((await alice.send('PUT', '/v1/mailboxes/messages', { body })).status).toBe(404);
  });
});

test('deleting a conversation in one folder leaves its messages in other folders', async () => {
  await alice.send('DELETE', '/v1/threads', { body: { mailbox: 'alice-inbox', threads: ['t_alice_71'] } });
  const { body } = await alice.get('/v1/threads/t_alice_71');
  // Only the sent message 203 is left; the conversation lives on in the other folder.
  expect(body.results.map((row: { id: number }) => row.id)).toEqual([203]);
});

test('password mail can be read until it expires', async () => {
  const key = async (id: number) => (await alice.get(`${INBOX}/${id}`)).body.encryptedContent.key;
  expect((await alice.get(`/v1/encrypted-content/${await key(91)}`)).body.content).toMatch(/^[0-9a-f]{32}:/);
  // The content of message 74 has expired, which gives 410 and not 404.
  expect((await alice.get(`/v1/encrypted-content/${await key(74)}`)).status).toBe(410);
  const bob = await service.signedIn('bob');
  // The key is valid, but none of bob's messages holds it, so he gets the answer for an unknown
  // key.
  expect((await bob.get(`/v1/encrypted-content/${await key(91)}`)).status).toBe(404);
});
