/*
 * Drives the composer and the outbox against a local service, and checks which drafts the service
 * has in the end, how many saves reached it and what the user was told. Each test gets a new desk,
 * moves its clock with `desk.pass` and plans trouble with `rule`, which refuses, drops or holds
 * requests whose path matches. Requests don't follow that clock, so results are awaited with
 * `eventually`, or with `desk.finish` once the letter is closed.
 */
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';

/**
 * `vi.hoisted` runs this before the imports below are evaluated. A plain statement would start the
 * service after the modules under test had loaded.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { eventually } from '@/api/testing/mailSession';
import { mailboxActions } from '@/mail/folders/mailboxSlice';
import { messageApi } from '@/mail/lists/messageApi';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { buildDraftComposerData } from './opening/draftComposerData';
import { type Desk, openDesk } from './testing/desk';

afterAll(() => service.close());

const DRAFT = '/v1/messages/drafts/submit';
const FOLDER = '/v1/mailboxes/alice-drafts/messages';
const headers = { authorization: 'Bearer legacy-u_alice', 'x-user-id': 'u_alice' };

const ask = async (path: string) => (await service.client().get(path, { headers })).body;
/**
 * A rule counts for one request unless the wish brings its own `times`, which wins because it is
 * spread last: `{ status: 503, times: 3 }` refuses three.
 */
const rule = (wish: object) => service.dev('POST', '/rules', { times: 1, ...wish });
const saves = async () => (await service.log()).filter((line) => line === `POST ${DRAFT}`).length;

/** The drafts that the test has created. */
async function readNewDrafts() {
  const { folders } = (await service.dev('GET', '/state?user=u_alice')).body;
  const { uids } = folders.find(({ id }: { id: string }) => id === 'alice-drafts');
  // The drafts that the tests find already there, such as 301 and 305, have lower ids and must not
  // count as new.
  return Promise.all(uids.filter((uid: number) => uid > 1000).map((uid: number) => ask(`${FOLDER}/${uid}`)));
}

const FILE_LOST = 'A file of your draft could not be saved. Attach it again.';
const PARTED = 'This draft was changed on another device. Both versions are in Drafts.';

const textsOf = (drafts: { text: string }[]) => drafts.map(({ text }) => text);

let desk: Desk;
beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'debug').mockImplementation(() => {});
  desk = await openDesk(service);
});

/** Opens a stored draft as a tap on its row does. */
async function reopen(id: number) {
  const request = messageApi.endpoints.createDraft.initiate({ mailbox: 'alice-drafts', id });
  const data = buildDraftComposerData((await desk.store.dispatch(request)).data!, 'alice-drafts', String(id));
  return desk.compose({}, { mode: 'draft', data });
}

describe('a new letter', () => {
  test('without a word is not saved', async () => {
    const screen = desk.compose({ html: '\n<p><br></p>\n', blockquoteHtml: '<p>Earlier</p>' });
    desk.pass(5000);
    screen.close();
    await desk.finish();
    expect(await saves()).toBe(0);
  });

  test('is saved a second after the last word, and only then', async () => {
    const screen = desk.compose({});
    // Each change starts the second anew. The last word comes at 1800 ms and the loop ends at
    // 2700, so 900 ms have passed since then, and the next 100 complete the second.
    for (const html of ['<p>D</p>', '<p>De</p>', '<p>Dear</p>']) {
      screen.change({ html });
      desk.pass(900);
    }
    expect(await saves()).toBe(0);
    desk.pass(100);
    await eventually(async () => expect(textsOf(await readNewDrafts())).toEqual(['Dear']));
    // The same text again is no change, so this second passes without a save. The new sender is
    // one, which makes two saves in total.
    screen.change({ html: '<p>Dear</p>' });
    desk.pass(1000);
    screen.change({ selectedFrom: { id: 'ad_alice_sales', name: 'Sales', address: 'sales@vorlix.example' } });
    screen.close();
    await desk.finish();
    expect([await saves(), (await readNewDrafts())[0].from.address]).toEqual([2, 'sales@vorlix.example']);
  });

  test('with large files is saved every half minute, and at once when it is closed', async () => {
    const uri = 'data:text/plain;base64,aGVsbG8=';
    const file = { id: 'film', filename: 'film.txt', size: 2_000_000, uri, type: 'text/plain' };
    const screen = desk.compose({ html: '<p>One</p>', attachments: [file] });
    desk.pass(1000);
    await eventually(async () => expect(textsOf(await readNewDrafts())).toEqual(['One']));
    screen.change({ html: '<p>Two</p>' });
    // The 28 seconds since the first save are not yet half a minute. The 2000 ms that follow
    // complete it.
    desk.pass(28_000);
    await service.finishRequests();
    expect(await saves()).toBe(1);
    desk.pass(2000);
    await eventually(async () => expect(textsOf(await readNewDrafts())).toEqual(['Two']));
    screen.change({ html: '<p>Three</p>' });
    screen.close();
    await eventually(async () => expect(textsOf(await readNewDrafts())).toEqual(['Three']));
  });

  test('leaves no copy of a file that was taken out, once no save reads it', async () => {
    // An object URL can be fetched until it is revoked, so a rejected `fetch` shows that the copy
    // has been released.
    const uri = URL.createObjectURL(new Blob(['film']));
    const isKept = () =>
      fetch(uri).then(
        () => true,
        () => false,
      );
    // The first save stays open until this rule is deleted. Meanwhile the file is taken out of the
    // letter, but its copy must outlive the running save.
    const { id } = (await rule({ path: DRAFT, hold: true })).body;
    const file = { id: 'film', filename: 'film.txt', size: 4, uri, type: 'text/plain' };
    const screen = desk.compose({ html: '<p>Dear</p>', attachments: [file] });
    desk.pass(1000);
    await eventually(async () => expect(await saves()).toBe(1));
    screen.change({ attachments: [] });
    expect(await isKept()).toBe(true);
    await service.dev('DELETE', `/rules/${id}`);
    await eventually(async () => expect(await isKept()).toBe(false));
    screen.close();
    await desk.finish();
    expect((await readNewDrafts()).map(({ attachments }) => attachments)).toEqual([[]]);
    expect(desk.said).toEqual([]);
  });

  test('tells the user when it is closed and one of its files is gone', async () => {
    const file = { id: 'gone', filename: 'gone.txt', size: 4, uri: 'file:///gone.txt', type: 'text/plain' };
    desk.compose({ html: '<p>Dear</p>', attachments: [file] }).close();
    await desk.finish();
    expect(textsOf(await readNewDrafts())).toEqual(['Dear']);
    expect(desk.said).toEqual([FILE_LOST]);
  });

  test('is saved at once when the application leaves the screen', async () => {
    desk.compose({ html: '<p>Dear</p>' });
    desk.appState.set('background');
    await eventually(async () => expect(textsOf(await readNewDrafts())).toEqual(['Dear']));
  });

  test('is written to the device at once when it changes in the background', async () => {
    const readCopies = async () => [...(await desk.app.records.readAll()).values()];
    const screen = desk.compose({ html: '<p>Dear</p>' });
    desk.appState.set('background');
    const before = await readCopies();
    screen.change({ html: '<p>Dear Bob</p>' });
    // The copies are read straight after the change, without moving the clock, so a write that
    // waited for a timer would fail here.
    expect(await readCopies()).not.toEqual(before);
    screen.close();
    await desk.finish();
  });

  test.each([
    ['the service is out of reach', { status: 503, times: 3 }],
    ['the answer to its first save is lost', { drop: true, after: true }],
  ])('is stored once in the end, although %s', async (_case, trouble) => {
    // With `after`, the service does its work before the trouble starts. In the second case the
    // draft therefore exists, but the device doesn't know its id.
    await rule({ path: DRAFT, ...trouble });
    const screen = desk.compose({ subject: 'Lunch', html: '<p>Dear</p>' });
    desk.pass(1000);
    await eventually(async () => expect(await saves()).toBe(1));
    screen.change({ html: '<p>Dear Bob</p>' });
    screen.close();
    // A retry can be scheduled only when a failure has come back, so the clock moves on at each
    // attempt. The exact list also proves that the lost draft was found: otherwise "Dear" would
    // stay beside "Dear Bob".
    await eventually(async () => {
      desk.pass(20_000);
      expect(textsOf(await readNewDrafts())).toEqual(['Dear Bob']);
    });
  });
});

test.each([
  ['is read again until it is there', { status: 500, times: 3 }, [3000], []],
  ['is named lost if the service doesn’t have it', { status: 404, times: 9 }, [], [FILE_LOST]],
])('the file of a forward that was closed at once %s', async (_case, trouble, sizes, said) => {
  const { attachments } = await ask(`${FOLDER}/305`);
  const source = { mailboxId: 'alice-drafts', messageId: '305' };
  const [{ id, filename: name, size, contentType: mimeType }] = attachments;
  // Three failures are over before the letter gives up, so the file gets into the draft in the
  // end. A 404 means that the file is gone: the draft stays without it, and the user is told.
  await rule({ path: '/attachments/', ...trouble });
  desk.compose(
    {},
    {
      mode: 'forward',
      data: { subject: 'Plan', body: '<p>Look</p>', attachments: [{ id, name, size, mimeType, source }] },
    },
  );
  desk.screen!.change({ html: '<p>See below</p>' });
  desk.screen!.close();
  // The text doesn't wait for the file.
  await eventually(async () => expect(textsOf(await readNewDrafts())).toHaveLength(1));
  await desk.finish();
  const [draft] = await readNewDrafts();
  expect([draft.attachments.map((file: { size: number }) => file.size), desk.said]).toEqual([sizes, said]);
});

test('after the end of the session, Drafts no longer shows the account’s unstored letters', async () => {
  await rule({ path: DRAFT, status: 503 });
  desk.compose({ subject: 'Lunch', html: '<p>Dear</p>' }).close();
  await eventually(async () => expect(desk.outbox.rows.get()).toHaveLength(1));
  // The dot matches every path, so that no other request succeeds either. A single 401 might not
  // be enough: while the account is on the device, `isPassing` takes it for a passing trouble.
  await rule({ path: '.', status: 401, times: 100 });
  await eventually(async () => {
    desk.pass(5000);
    expect(desk.outbox.rows.get()).toEqual([]);
  });
});

test('a letter is stored once, although many drafts came after the save that got no answer', async () => {
  await rule({ path: DRAFT, drop: true, after: true });
  desk.compose({ subject: 'Lunch', html: '<p>Dear</p>' }).close();
  await eventually(async () => expect(await readNewDrafts()).toHaveLength(1));
  const [{ from }] = await readNewDrafts();
  const note = { from, cc: [], bcc: [], subject: 'Note', html: '', attachments: [], encryptionType: null };
  // These drafts are all newer than the lost one. A search that looked just at the first few rows
  // could miss it, and the next save would create a second "Lunch".
  for (let count = 0; count < 40; count += 1) await service.client().post(DRAFT, note, headers);
  await desk.finish();
  const letters = (await readNewDrafts()).filter(({ subject }) => subject === 'Lunch');
  expect(letters).toHaveLength(1);
});

describe('a reopened draft', () => {
  test('is not stored twice, although the search for the draft of its unanswered first save is still running', async () => {
    const loseAnswer = () => rule({ path: DRAFT, drop: true, after: true });
    await loseAnswer();
    desk.compose({ subject: 'Lunch', html: '<p>Dear</p>' }).close();
    await service.finishRequests();
    // The pattern ends after the folder or at a query. It holds the list that the search reads,
    // while `readNewDrafts` can still fetch single messages.
    const { id } = (await rule({ path: `${FOLDER}(\\?|$)`, hold: true })).body;
    await loseAnswer();
    desk.pass(5000);
    const [{ id: draft }] = await readNewDrafts();
    // The draft is opened by its id at the service while its letter is still searching for it. If
    // the two were not brought together, each could store a draft of its own.
    const stored = await desk.outbox.openDraft({ mailbox: 'alice-drafts', id: String(draft) });
    const screen = desk.compose({}, (stored as { params: ComposerRouteParams }).params);
    await service.dev('DELETE', `/rules/${id}`);
    await service.finishRequests();
    screen.change({ html: '<p>Dear Bob</p>' });
    screen.close();
    await desk.finish();
    expect(textsOf(await readNewDrafts())).toEqual(['Dear Bob']);
  });

  test('is replaced by the next save, although its id was not known when its row was tapped', async () => {
    // The service stores the draft and then answers 503, so the letter still has a temporary row
    // although its draft exists.
    await rule({ path: DRAFT, status: 503, after: true });
    desk.compose({ subject: 'Lunch', html: '<p>Dear</p>' }).close();
    await eventually(async () => expect(desk.outbox.rows.get()).toHaveLength(1));
    await eventually(async () => expect(await readNewDrafts()).toHaveLength(1));
    const { id, mailbox } = desk.outbox.rows.get()[0]!;
    const stored = await desk.outbox.openDraft({ mailbox, id: String(id) });
    const [{ id: first }] = await readNewDrafts();
    desk.compose({}, (stored as { params: ComposerRouteParams }).params);
    desk.screen!.change({ html: '<p>Dear Bob</p>' });
    desk.screen!.close();
    await desk.finish();
    expect(await readNewDrafts()).toEqual([expect.objectContaining({ id: first, text: 'Dear Bob' })]);
  });

  test('can be opened from its temporary row until the service’s list has it', async () => {
    // `refreshMail` waits for the list only if its folder is on screen. Otherwise it marks Drafts
    // as stale and returns, and the temporary row would have nothing to wait for.
    const folder = desk.store.getState().mailbox.data.find(({ id }) => id === 'alice-drafts')!;
    desk.store.dispatch(mailboxActions.setSelected(folder));
    await rule({ path: DRAFT, status: 400 });
    desk.compose({ subject: 'Lunch', html: '<p>Dear</p>' }).close();
    await eventually(async () => expect(desk.outbox.rows.get()).toHaveLength(1));
    // The first attempt to read the list fails, and the second takes long.
    await rule({ path: `${FOLDER}(\\?|$)`, status: 503 });
    const { id } = (await rule({ path: `${FOLDER}(\\?|$)`, hold: true })).body;
    await eventually(async () => {
      desk.pass(5000);
      expect(await readNewDrafts()).toHaveLength(1);
    });
    await eventually(async () => {
      desk.pass(5000);
      expect((await service.log()).filter((line) => line === `GET ${FOLDER}`).length).toBeGreaterThan(1);
    });
    const [row] = desk.outbox.rows.get();
    const place = { mailbox: 'alice-drafts', id: String(row!.id) };
    // The draft is stored, but the held list can't show it yet, so the id of the temporary row
    // must still lead to the letter.
    expect(await desk.outbox.openDraft(place)).toHaveProperty('params');
    await service.dev('DELETE', `/rules/${id}`);
  });

  test('is read again each time it is opened, and does not open with old content when that fails', async () => {
    const read = () => desk.outbox.openDraft({ mailbox: 'alice-drafts', id: '301' });
    expect(await read()).toHaveProperty('params');
    // One read has succeeded before, so content kept from it would give `params` here and fail the
    // test.
    await rule({ path: `${FOLDER}/301`, status: 503 });
    expect(await read()).not.toHaveProperty('params');
  });

  test('is saved again only if it was changed, also when it was emptied', async () => {
    const screen = await reopen(301);
    desk.pass(5000);
    screen.close();
    await desk.finish();
    expect(await saves()).toBe(0);
    // `store` skips an empty letter only if it has no draft. If this one were skipped, too, the
    // deleted text would still be in Drafts.
    (await reopen(301)).change({ html: '', subject: '', to: [], blockquoteHtml: null });
    desk.screen!.close();
    await desk.finish();
    expect(await ask(`${FOLDER}/301`)).toMatchObject({ subject: '', text: '' });
  });

  test('is stored as a new one when another device has deleted it', async () => {
    const screen = await reopen(301);
    await service.client().send('DELETE', `${FOLDER}/301`, { headers });
    // The save of "One" finds that 301 is gone and creates a new draft. "Two" must replace that
    // one: if the letter had not taken over the new id, both texts would be listed.
    for (const text of ['One', 'Two']) {
      screen.change({ html: `<p>${text}</p>`, blockquoteHtml: null });
      desk.pass(1000);
      await eventually(async () => expect(textsOf(await readNewDrafts())).toEqual([text]));
    }
  });

  test.each([
    ['has changed stays, and the letter is stored beside it', 'Elsewhere', ['Here'], [PARTED]],
    ['has given the same content still belongs to the letter', 'Here', [], []],
  ])('that another device %s', async (_case, text, beside, said) => {
    const screen = await reopen(301);
    const { from, to, cc, bcc, subject } = await ask(`${FOLDER}/301`);
    const foreign = { from, to, cc, bcc, subject, html: text, attachments: [], encryptionType: null };
    // The other device replaces the content under the same id. "Elsewhere" is unknown to
    // `checkDraft`, so 301 stays and "Here" becomes a new draft. If 301 says "Here" already, it
    // passes for an earlier save, and nothing is stored beside it.
    await service.client().post(DRAFT, { ...foreign, replaceDraftId: 301 }, headers);
    screen.change({ html: '<p>Here</p>', blockquoteHtml: null });
    screen.close();
    await desk.finish();
    expect([(await ask(`${FOLDER}/301`)).text, textsOf(await readNewDrafts())]).toEqual([text, beside]);
    expect(desk.said).toEqual(said);
  });

  test('keeps a file that can’t be read until it can', async () => {
    await rule({ path: '/attachments/', status: 500 });
    const screen = await reopen(305);
    screen.change({ html: '<p>Dear</p>' });
    desk.pass(1000);
    await eventually(async () => expect(textsOf(await readNewDrafts())).toEqual(['Dear']));
    // The text was stored beside 305, because replacing 305 now would lose the file that the next
    // save has to read. Once the new draft has the file, 305 is deleted.
    expect((await ask(`${FOLDER}/305`)).attachments).toHaveLength(1);
    screen.change({ html: '<p>Dear Bob</p>' });
    screen.close();
    await desk.finish();
    expect(await readNewDrafts()).toEqual([
      expect.objectContaining({ text: 'Dear Bob', attachments: [expect.objectContaining({ size: 3000 })] }),
    ]);
    expect(await ask(`${FOLDER}/305`)).toMatchObject({ error: 'Message not found' });
  });
});
