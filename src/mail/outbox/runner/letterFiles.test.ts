/*
 * Checks that the file of a letter survives an undone send, a restart of the application, a moved
 * source message and a service that fails for a while. A test acts through a desk, which stands
 * for one window of the application, and judges the outcome with a second client that reads the
 * folders from the service itself. In most tests the first desk dies and a second one opens on the
 * same device, so the letter goes on from its record while the picked file is out of reach. The
 * service is shared by all tests, while the desk and the second client are new for each.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * Hoisted above the imports, so the service is running before the modules under test are
 * evaluated. That is why its own module is imported dynamically inside.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { eventually } from '@/api/testing/mailSession';
import type { FullMessage } from '@/mail/records';
import { deviceFiles } from '@/platform/files';
import { ACCOUNTS, type TestClient } from '../../../../service/testing/client';
import { type Desk, openDesk } from '../testing/desk';

afterAll(() => service.close());

const ALICE = { address: ACCOUNTS.alice.address, name: ACCOUNTS.alice.name };
const BOB = { address: ACCOUNTS.bob.address, name: ACCOUNTS.bob.name };
/**
 * The size is the length of "plan", 4 bytes. `readCopy` recognises a file in a draft by filename
 * and size, so `PICKED` has to agree with both.
 */
const PLAN = { filename: 'plan.txt', contentType: 'text/plain', size: 4, content: btoa('plan') };
const STORED = {
  ...{ from: ALICE, to: [BOB], cc: [], bcc: [], subject: 'Lunch', html: '<p>At noon?</p>' },
  attachments: [{ ...PLAN, contentDisposition: 'attachment' }],
  encryptionType: null,
};
/** A file that the user has picked. Some browsers forget it when the page closes. */
const PICKED = { id: 'picked', filename: 'plan.txt', size: 4, uri: 'blob:plan', type: 'text/plain' };

/**
 * `wish` is spread last, so a test can replace the single use, as `times: 2` does below.
 */
const rule = (wish: object) => service.dev('POST', '/rules', { times: 1, ...wish });

let desk: Desk;
let other: TestClient;
/** Whether the page is open in which the file was picked. */
let isPicked = true;
beforeEach(async () => {
  for (const level of ['warn', 'debug'] as const) vi.spyOn(console, level).mockImplementation(() => {});
  isPicked = true;
  // Once `isPicked` is false this rejects, and `readFile` has to go on to the messages that may
  // have the file.
  vi.spyOn(deviceFiles, 'read').mockImplementation(async () => {
    if (!isPicked) throw new Error('Failed to fetch');
    return PLAN.content;
  });
  desk = await openDesk(service);
  other = await service.signedIn('alice');
});

/**
 * Fetches each message by its id after listing the folder. The subject filter leaves out other
 * mail in the account, so tests that count letters need the subject "Lunch".
 */
async function read(folder: string): Promise<FullMessage[]> {
  const path = `/v1/mailboxes/alice-${folder}/messages`;
  const { results } = (await other.get(path)).body;
  const own = results.filter(({ subject }: FullMessage) => subject === 'Lunch');
  return Promise.all(own.map(async ({ id }: FullMessage) => (await other.get(`${path}/${id}`)).body));
}

/** The texts of the letter's copies, with their files. */
const list = async (folder: string) =>
  (await read(folder)).map(({ text, attachments = [] }) => [
    text,
    ...attachments.map((file) => file.filename),
  ]);

/** Opens the draft as a tap on its row does. */
async function open(window: Desk) {
  const [draft] = await read('drafts');
  const opened = await window.outbox.openDraft({ mailbox: 'alice-drafts', id: String(draft!.id) });
  if (opened === 'sending' || !('params' in opened)) throw new Error('The draft could not be opened');
  return window.compose({}, opened.params);
}

/**
 * Undo comes only after the copy is in Sent Mail, so the letter has really left and must be taken
 * back from the service.
 */
async function sendAndTakeBack(): Promise<void> {
  await desk.screen!.send();
  desk.pass(50);
  await eventually(async () => expect(await list('sent')).toHaveLength(1));
  desk.undo();
  // Each attempt also lets a little time pass on the desk, because the composer may return only
  // after steps that wait for its clock.
  await eventually(async () => {
    desk.pass(1);
    expect(desk.screen).not.toBeNull();
  });
}

/** The application ends after the device has kept the last word, and before the service has it. */
async function restart(): Promise<Desk> {
  desk.pass(300);
  await desk.app.records.readAll();
  desk.die();
  isPicked = false;
  // The new desk gets the old device and with it the letter's record. `isPicked` is already false,
  // so no read in the new window can succeed from the picked address.
  return openDesk(service, desk.device);
}

/** The next start looks after the letters on the device. */
async function goOn(next: Desk): Promise<void> {
  // The letters are looked after until the desk has finished; stopping earlier could leave the
  // save undone.
  const stop = next.outbox.lookAfterLetters();
  await next.finish();
  stop();
}

/**
 * The two beginnings differ in where the file comes from: a message on the service, or the device.
 * In the second, the first save must have put the file into a draft, since after the restart that
 * is the place left to find it.
 */
const BEGINNINGS: [how: string, begin: () => Promise<unknown>][] = [
  ['a stored draft', async () => other.post('/v1/messages/drafts/submit', STORED).then(() => open(desk))],
  [
    'a new letter',
    async () => {
      desk.compose({
        subject: 'Lunch',
        to: [{ ...BOB, valid: true }],
        html: 'At noon?',
        attachments: [PICKED],
      });
      desk.pass(1000);
      await eventually(async () => expect(await list('drafts')).toEqual([['At noon?', 'plan.txt']]));
      await service.finishRequests();
    },
  ],
];

test.each(BEGINNINGS)(
  'the file of %s that was taken back is still there after the application has ended',
  async (_how, begin) => {
    await begin();
    await sendAndTakeBack();
    desk.screen!.change({ html: '<p>At one?</p>' });
    const next = await restart();
    await goOn(next);
    expect([await list('drafts'), next.said]).toEqual([[['At one?', 'plan.txt']], []]);
  },
);

test.each(BEGINNINGS)(
  '%s that was taken back is sent with its file from another window',
  async (_how, begin) => {
    await begin();
    await sendAndTakeBack();
    desk.screen!.change({ html: '<p>At one?</p>' });
    const next = await restart();
    const screen = await open(next);
    await screen.send();
    await next.finish();
    // One sent copy and no draft show that neither the letter taken back nor its draft was left
    // behind. `next.said` holds only what the second window said.
    expect([await list('sent'), await list('drafts'), next.said]).toEqual([
      [['At one?', 'plan.txt']],
      [],
      ['Message sent'],
    ]);
  },
);

test('the file of a forward is found although its message was moved before the file could be read', async () => {
  const [row] = (await other.get('/v1/mailboxes/alice-inbox/messages?hasAttachments=true')).body.results;
  const { id, thread, mailbox, attachments } = row;
  const [{ id: fileId, filename: name, size }] = attachments;
  const source = { mailboxId: mailbox, messageId: String(id) };
  desk.compose(
    { html: '<p>See below</p>', subject: 'Lunch' },
    {
      mode: 'forward',
      data: {
        ...{ subject: 'Lunch', replyToId: String(id), mailboxId: mailbox, threadId: thread },
        attachments: [{ id: fileId, name, size, source }],
      },
    },
  );
  // The source in the letter still names the old mailbox. If that answers 404, `readFile` reaches
  // `readMoved`, which finds the row in the conversation by the file's id and loads it from there.
  const batch = [{ mailbox: 'alice-trash', uid: id, sourceMailbox: mailbox }];
  await other.send('PUT', '/v1/mailboxes/messages', { body: { destination: 'alice-trash', batch } });
  const next = await restart();
  await goOn(next);
  expect([await list('drafts'), next.said]).toEqual([[['See below', name]], []]);
});

// A 503 isn't a 404, so `readFile` counts the place as silent, not as empty. The file is then
// missing "for now", and a later attempt can still find it.
test.each([
  ['draft', { path: 'alice-drafts/messages/', status: 503, times: 2 }],
  ['file in it', { path: '/attachments/', status: 503, times: 2 }],
])('a file is not lost while the service doesn’t give the %s', async (_what, trouble) => {
  await other.post('/v1/messages/drafts/submit', STORED);
  await open(desk);
  await sendAndTakeBack();
  desk.screen!.change({ html: '<p>At one?</p>' });
  const next = await restart();
  // Set after the restart, so that the first window doesn't use up the two failures.
  await rule(trouble);
  await goOn(next);
  expect([await list('drafts'), next.said]).toEqual([[['At one?', 'plan.txt']], []]);
});

test.each<[string, (screen: ReturnType<Desk['compose']>) => unknown]>([
  ['pressed Send', (screen) => screen.send()],
  [
    'typed a word and taken it out again',
    async ({ form, change }) => {
      change({ html: 'More' });
      desk.pass(1000);
      await service.finishRequests();
      change({ html: form.html });
    },
  ],
])('a draft whose file can’t be read stays when the user has %s, and closes it', async (_what, act) => {
  await other.post('/v1/messages/drafts/submit', STORED);
  // Posted without `rule`, whose default would end it after one request. It has to last until it
  // is deleted by its id. The draft is stored before, because the same rule would refuse that
  // request too.
  const trouble = { path: '/attachments/|/drafts/submit', status: 503 };
  const { body } = await service.dev('POST', '/rules', trouble);
  const screen = await open(desk);
  await act(screen);
  screen.close();
  await service.finishRequests();
  await service.dev('DELETE', `/rules/${body.id}`);
  await desk.finish();
  // The old text and the file together show that no save replaced the draft with one that lacks
  // the file, even after the service had recovered.
  expect(await list('drafts')).toEqual([['At noon?', 'plan.txt']]);
});
