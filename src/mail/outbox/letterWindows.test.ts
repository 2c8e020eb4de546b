/*
 * These tests run several windows of one device against one local service and check that a letter
 * belongs to one window at a time, whether it is written, sent, discarded or left behind by a
 * kill. A second window is a desk opened with the device of the first, so both see the same
 * records and locks. Time passes in a window through its own pass calls, so a step that waits for
 * the other window needs that one's clock to move. Results are read back from the service by a
 * separate signed-in client, after the windows have finished their work.
 */
import { afterAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';

/**
 * Hoisted code runs before the static imports are evaluated, so the service is already up when the
 * modules under test load. For the same reason its starter has to be imported dynamically inside.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { eventually } from '@/api/testing/mailSession';
import type { FullMessage } from '@/mail/records';
import { deviceFiles } from '@/platform/files';
import { ACCOUNTS, type TestClient } from '../../../service/testing/client';
import { type Desk, openDesk } from './testing/desk';

afterAll(() => service.close());

const LETTER = {
  to: [{ address: ACCOUNTS.bob.address, name: 'Bob', valid: true }],
  subject: 'Lunch',
  html: '<p>At noon?</p>',
};
/**
 * The wish is spread last, so it can replace the single use: with times: 100 a rule lasts until it
 * is deleted.
 */
const rule = (wish: object) => service.dev('POST', '/rules', { times: 1, ...wish });

let reader: TestClient;
let first: Desk;
beforeEach(async () => {
  // Some tests provoke failures on purpose, and a failed look at the device's letters is reported
  // with console.warn.
  for (const level of ['warn', 'error', 'debug'] as const)
    vi.spyOn(console, level).mockImplementation(() => {});
  first = await openDesk(service);
  reader = await service.signedIn('alice');
});

/**
 * The list only supplies ids, and each match is then fetched singly as a full message. Two copies
 * of a letter give two entries, so a comparison with a one-element array also proves that nothing
 * was stored twice. Letters with another subject, such as "Dinner", don't count.
 */
async function read(folder: 'drafts' | 'sent'): Promise<FullMessage[]> {
  const path = `/v1/mailboxes/alice-${folder}/messages`;
  const { results } = (await reader.get(path)).body;
  const found = results.filter(({ subject }: FullMessage) => subject === 'Lunch');
  return Promise.all(found.map(async ({ id }: FullMessage) => (await reader.get(`${path}/${id}`)).body));
}
const texts = async (folder: 'drafts' | 'sent') => (await read(folder)).map(({ text }) => text);

/** Opens the draft as a tap on its row does. */
async function open(desk: Desk) {
  const [draft] = await read('drafts');
  const opened = await desk.outbox.openDraft({ mailbox: 'alice-drafts', id: String(draft?.id) });
  // The outbox may answer 'sending' or something without params. Then there is nothing to show,
  // and the desk keeps the screen it has.
  if (opened !== 'sending' && 'params' in opened) desk.compose({}, opened.params);
  return opened;
}

async function startSaved(desk: Desk) {
  const screen = desk.compose(LETTER);
  desk.pass(1000);
  await eventually(async () => expect(await texts('drafts')).toEqual(['At noon?']));
  return screen;
}

test.each([
  ['with what was typed last', '<p>At two?</p>'],
  ['when all of it is stored', '<p>At noon?</p>'],
])('a letter that is opened in another window moves there %s', async (_case, html) => {
  const screen = await startSaved(first);
  await service.finishRequests();
  if (html !== LETTER.html) {
    screen.change({ html: '<p>At one?</p>' });
    // Text that the screen holds but hasn't reported. The runner only knows "At one?", so "At
    // two?" can reach the second window only if the screen is asked for its last state before the
    // letter moves.
    screen.unreported = { html };
  }
  const second = await openDesk(service, first.device);
  const stop = second.outbox.lookAfterLetters();
  await open(second);
  // The first window must have lost its screen, or two windows could edit the same letter.
  expect([first.screen, second.screen?.form.html]).toEqual([null, html]);
  second.screen?.change({ html: '<p>At three?</p>' });
  second.screen?.close();
  await Promise.all([first.finish(), second.finish()]);
  stop();
  expect([await texts('drafts'), first.said, second.said]).toEqual([['At three?'], [], []]);
});

test.each([
  ['is closed', true],
  ['is written', false],
])(
  'without a network, a letter that %s in another window stands in Drafts and moves here',
  async (_case, isClosed) => {
    const second = await openDesk(service, first.device);
    const stop = second.outbox.lookAfterLetters();
    // The first look ends before the letter exists, so the second window has to learn of it later
    // from the first one.
    await second.finish();
    await rule({ path: 'drafts/submit', drop: true, times: 100 });
    const screen = first.compose(LETTER);
    first.pass(1000);
    if (isClosed) screen.close();
    await eventually(async () => {
      // Each attempt moves the first window's clock on, until it has written the letter to the
      // device and the second window shows a row for it.
      first.pass(300);
      expect(second.outbox.rows.get()).toMatchObject([{ subject: 'Lunch', intro: 'At noon?' }]);
    });
    // Typed after the row appeared with "At noon?". The letter that moves must carry "At one?", so
    // the row's older copy isn't enough.
    if (!isClosed) screen.change({ html: '<p>At one?</p>' });
    const [row] = second.outbox.rows.get();
    // The service has no such draft yet, so the ids come from the row and not from the list of
    // drafts.
    const opened = await second.outbox.openDraft({ mailbox: row!.mailbox, id: String(row!.id) });
    if (opened !== 'sending' && 'params' in opened) second.compose({}, opened.params);
    expect(second.screen?.form.html).toBe(isClosed ? '<p>At noon?</p>' : '<p>At one?</p>');
    // Once the letter is here it no longer counts as one of another window, so its row has to go
    // as well.
    expect([first.screen, first.outbox.rows.get(), second.outbox.rows.get()]).toEqual([null, [], []]);
    second.screen?.close();
    await service.dev('DELETE', '/rules');
    await Promise.all([first.finish(), second.finish()]);
    stop();
    expect([await texts('drafts'), second.outbox.rows.get()]).toEqual([
      [isClosed ? 'At noon?' : 'At one?'],
      [],
    ]);
  },
);

test('a letter that another window writes without a network can be discarded here', async () => {
  const second = await openDesk(service, first.device);
  const stop = second.outbox.lookAfterLetters();
  await second.finish();
  await rule({ path: 'drafts/submit', drop: true, times: 100 });
  first.compose(LETTER);
  await eventually(async () => {
    first.pass(1000);
    expect(second.outbox.rows.get()).toHaveLength(1);
  });
  const [row] = second.outbox.rows.get();
  await second.outbox.discard([{ mailbox: row!.mailbox, id: String(row!.id) }]);
  await service.dev('DELETE', '/rules');
  await Promise.all([first.finish(), second.finish()]);
  stop();
  expect([first.screen, await texts('drafts'), second.outbox.rows.get()]).toEqual([null, [], []]);
  // A record left on the device would let a later look bring the discarded letter back.
  expect(await second.app.records.readAll()).toEqual(new Map());
});

test('a letter that the user gives up here is not stored again by the window that writes it', async () => {
  const second = await openDesk(service, first.device);
  const stop = second.outbox.lookAfterLetters();
  await rule({ path: 'drafts/submit', drop: true, times: 100 });
  const screen = first.compose(LETTER);
  first.pass(1000);
  await eventually(async () => expect(await second.outbox.count('u_alice')).toBe(1));
  await second.outbox.drop('u_alice');
  await first.finish();
  // The first window still has its screen. This late change must not write a new record for a
  // letter that was given up.
  screen.change({ html: '<p>At one?</p>' });
  first.pass(1000);
  await Promise.all([first.finish(), second.finish()]);
  stop();
  expect(await second.app.records.readAll()).toEqual(new Map());
});

test('a letter that another window is sending is taken back when it is opened here', async () => {
  const screen = await startSaved(first);
  await rule({ path: 'messages/submit', delayMs: 100 });
  await screen.send();
  const second = await openDesk(service, first.device);
  // Not awaited yet: the first window has to take the letter back before it can give it away, and
  // its clock only moves on in the loop below.
  const opening = open(second);
  await eventually(async () => {
    first.pass(100);
    expect(second.screen?.form.subject).toBe('Lunch');
  });
  await opening;
  second.screen?.close();
  await Promise.all([first.finish(), second.finish()]);
  expect([await texts('sent'), await texts('drafts'), second.said]).toEqual([[], ['At noon?'], []]);
});

test('a letter that another window can still take back is sent at once when its account logs out here', async () => {
  const screen = await startSaved(first);
  screen.change({ html: '<p>At one?</p>' });
  await screen.send();
  await service.finishRequests();
  const second = await openDesk(service, first.device);
  expect(await second.outbox.count('u_alice')).toBe(1);
  let isFinished = false;
  // Awaiting this here would block, because the second window's clock is moved by the loop that
  // follows.
  void second.outbox.finishElsewhere('u_alice').then(() => {
    isFinished = true;
  });
  await eventually(async () => {
    second.pass(100);
    expect(isFinished).toBe(true);
  });
  expect([await second.outbox.count('u_alice'), await texts('sent')]).toEqual([0, ['At one?']]);
});

test('a new window leaves alone what another one writes or sends', async () => {
  await startSaved(first);
  const second = await openDesk(service, first.device);
  const stop = second.outbox.lookAfterLetters();
  // The lock is held by the first window, so this look must neither take the letter nor save it
  // again.
  await second.finish();
  await first.screen?.send();
  await first.finish();
  await second.finish();
  stop();
  expect([await texts('sent'), await texts('drafts'), second.said]).toEqual([['At noon?'], [], []]);
});

test('the letter of a window that has died is saved by another one', async () => {
  const screen = await startSaved(first);
  const second = await openDesk(service, first.device);
  const stop = second.outbox.lookAfterLetters();
  await second.finish();
  screen.change({ html: '<p>At one?</p>' });
  first.pass(300);
  // The next window knows only what is on the device, so the last change has to be there before
  // this one dies.
  await first.app.records.readAll();
  first.die();
  // Coming back to the foreground starts a look at once, without waiting for the timer, whose
  // delay doubles after each look that leaves something over.
  second.appState.set('background');
  second.appState.set('active');
  await eventually(async () => {
    second.pass(1000);
    expect(await texts('drafts')).toEqual(['At one?']);
  });
  stop();
});

test('a letter that was stored after a kill has no second row in Drafts', async () => {
  await rule({ path: 'drafts/submit', drop: true, times: 100 });
  first.compose(LETTER).close();
  first.pass(300);
  await first.app.records.readAll();
  first.die();
  const next = await openDesk(service, first.device);
  const stop = next.outbox.lookAfterLetters();
  await eventually(async () => expect(next.outbox.rows.get()).toMatchObject([{ subject: 'Lunch' }]));
  await service.dev('DELETE', '/rules');
  await next.finish();
  expect([await texts('drafts'), next.outbox.rows.get()]).toEqual([['At noon?'], []]);
  // Each change of another letter shows the rows again.
  next.compose({ ...LETTER, subject: 'Dinner' }).close();
  await next.finish();
  stop();
  expect(next.outbox.rows.get()).toEqual([]);
});

test.each([
  ['can’t be read now', true],
  ['is gone', false],
])(
  'after a kill, a draft that nobody heard of is found again although its file %s',
  async (_case, exists) => {
    // The draft is stored but its answer is lost, so the window dies without knowing the draft's
    // id.
    await rule({ path: 'drafts/submit', drop: true, after: true });
    const uri = 'data:text/plain;base64,aGVsbG8=';
    const attachments = [{ id: 'picked', filename: 'note.txt', size: 5, uri, type: 'text/plain' }];
    first.compose({ ...LETTER, attachments });
    first.pass(1000);
    await eventually(async () => expect(await texts('drafts')).toEqual(['At noon?']));
    first.die();
    onTestFinished(() => void vi.restoreAllMocks());
    // With the file unreadable, the letter can't simply be stored anew. The draft on the service,
    // which already has the attachment, must be recognized.
    vi.spyOn(deviceFiles, 'read').mockRejectedValue(new Error('The card doesn’t answer'));
    vi.spyOn(deviceFiles, 'exists').mockResolvedValue(exists);
    const next = await openDesk(service, first.device);
    const stop = next.outbox.lookAfterLetters();
    await next.finish();
    stop();
    expect([await read('drafts'), next.said]).toMatchObject([[{ attachments: [{ size: 5 }] }], []]);
    expect(await next.app.records.readAll()).toEqual(new Map());
  },
);

// The first case is held before the message is submitted, the second after the service has
// accepted it. In both, the window dies without an answer.
test.each([
  ['had not left', { path: '^/identity', hold: true }, [], ["Your message wasn't sent. It is in Drafts."]],
  ['had arrived', { path: 'messages/submit', after: true, hold: true }, ['At noon?'], []],
])('after a kill, a letter that %s is reported as such', async (_case, trouble, sent, said) => {
  await rule(trouble);
  await first.compose(LETTER).send();
  await eventually(async () =>
    expect((await service.log()).some((line) => /identity|submit$/.test(line))).toBe(true),
  );
  await eventually(async () => expect(await texts('sent')).toEqual(sent));
  first.die();
  const next = await openDesk(service, first.device);
  // Otherwise the rule could still hold up the requests with which the next window finds out what
  // happened.
  await service.dev('DELETE', '/rules');
  const stop = next.outbox.lookAfterLetters();
  await next.finish();
  stop();
  // An arrived letter is neither sent again nor mentioned. One that hadn't left stays in Drafts,
  // and the user is told.
  expect([await texts('sent'), next.said]).toEqual([sent, said]);
  expect(await texts('drafts')).toEqual(sent.length > 0 ? [] : ['At noon?']);
});
