/*
 * Checks that two devices writing one draft never overwrite each other: the first to store keeps
 * the draft, the other's text becomes a second draft, and the user is told before anything is
 * sent. `desk` is this device with its simulated composer, `other` a bare client of the same
 * account, and both talk to one local service. The tests mostly let `other` store a change behind
 * the open composer, act on the desk, let `desk.finish()` run all requests and timers, and then
 * compare the folders and notices.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * Vitest runs this before the static imports, so the service is up when the application's modules
 * load. That is why its own module is imported dynamically inside.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { eventually } from '@/api/testing/mailSession';
import type { FullMessage } from '@/mail/records';
import { ACCOUNTS, type TestClient } from '../../../service/testing/client';
import { type Desk, openDesk } from './testing/desk';

/** One letter that is written on this device and on another one of the same account. */

const DRAFT = '/v1/messages/drafts/submit';
const PARTED = 'This draft was changed on another device. Both versions are in Drafts.';
const PARTED_ON_SEND = `${PARTED} Press Send again to send this one.`;
const ALICE = { address: ACCOUNTS.alice.address, name: ACCOUNTS.alice.name };
const BOB = { address: ACCOUNTS.bob.address, name: ACCOUNTS.bob.name };
const SEASIDE = '<img src="data:image/png;base64,c2Vhc2lkZQ==">';

const PICTURE = {
  filename: 'sea.png',
  contentType: 'image/png',
  content: btoa('sea'),
  contentDisposition: 'inline',
  size: 3,
  cid: 'sea',
};
const STORED = {
  from: ALICE,
  to: [BOB],
  cc: [],
  bcc: [],
  subject: 'Lunch',
  html: '<p>At <b>noon</b>?</p><p><a href="https://menu.example/today">Menu</a><img src="cid:sea"></p>',
  attachments: [PICTURE],
  encryptionType: null as string | null,
};

afterAll(() => service.close());

let desk: Desk;
let other: TestClient;
beforeEach(async () => {
  vi.spyOn(console, 'debug').mockImplementation(() => {});
  // Without a device, `openDesk` resets the service, so the other client signs in only afterwards.
  desk = await openDesk(service);
  other = await service.signedIn('alice');
});

/** The letters of the test in a folder, the oldest first. */
async function read(folder: string): Promise<FullMessage[]> {
  const { folders } = (await service.dev('GET', '/state?user=u_alice')).body;
  const { uids } = folders.find(({ id }: { id: string }) => id === `alice-${folder}`);
  const path = `/v1/mailboxes/alice-${folder}/messages`;
  // `Promise.all` keeps the order of the uids, whichever answer comes first. The tests rely on it
  // when they take drafts by position.
  return Promise.all(
    uids
      .filter((uid: number) => uid > 1000)
      .map(async (uid: number) => (await other.get(`${path}/${uid}`)).body),
  );
}

/** The other device stores the draft, and this one opens it. */
async function openStored() {
  const { id } = (await other.post(DRAFT, STORED)).body;
  const opened = await desk.outbox.openDraft({ mailbox: 'alice-drafts', id: String(id) });
  if (opened === 'sending' || !('params' in opened)) throw new Error('The draft could not be opened');
  // Each change starts from `STORED` again, so a second call would drop what the first one
  // changed.
  const change = (wish: object) => other.post(DRAFT, { ...STORED, ...wish, replaceDraftId: id });
  return { id: Number(id), screen: desk.compose({}, opened.params), change };
}

/**
 * Only the first change alters the words. The link, for example, still reads "Menu" while its
 * target differs, so comparing the visible text would miss it.
 */
const CHANGES: [what: string, change: object][] = [
  ['a word', { html: `${STORED.html} Or later?` }],
  ['a picture', { html: STORED.html + SEASIDE }],
  ['the target of a link', { html: STORED.html.replace('today', 'tomorrow') }],
  ['the encryption', { encryptionType: 'v2v' }],
  ['the hint', { encryptionType: 'password', hint: 'A flower', expiredAt: '2100-01-01T00:00:00.000Z' }],
  ['the sender', { from: { name: 'Alice', address: 'sales@vorlix.example' } }],
];

test.each(CHANGES)(
  'what another device has changed stays when this one writes on: %s',
  async (_what, wish) => {
    const { id, screen, change } = await openStored();
    await change(wish);
    // Taken before this device writes, so that the later comparison notices any field it
    // overwrites.
    const [theirs] = await read('drafts');
    screen.change({ html: '<p>Here</p>' });
    screen.close();
    await desk.finish();
    const [kept, own, ...others] = await read('drafts');
    expect(kept).toEqual(theirs);
    expect([own?.text, others, desk.said, id === kept?.id]).toEqual(['Here', [], [PARTED], true]);
  },
);

test.each(CHANGES)(
  'nothing leaves before the user knows that another device has changed %s',
  async (_what, wish) => {
    const { screen, change } = await openStored();
    await change(wish);
    const [theirs] = await read('drafts');
    await screen.send();
    await desk.finish();
    // `splice` also empties the notices, so the check after the second sending sees only new ones.
    expect([desk.said.splice(0), (await read('sent')).length, desk.screen === screen]).toEqual([
      [PARTED_ON_SEND],
      0,
      true,
    ]);
    const [kept, own, ...more] = await read('drafts');
    expect([kept, own?.text, more]).toEqual([theirs, 'At noon ? Menu', []]);
    await screen.send();
    await desk.finish();
    expect(desk.said).toEqual(['Message sent']);
    expect([(await read('sent')).length, await read('drafts')]).toEqual([1, [theirs]]);
  },
);

test.each([{ status: 503 }, { drop: true }, { status: 401 }])(
  'a letter that another device has sealed stays when the first look at its draft fails: %j',
  async (failure) => {
    const { screen, change } = await openStored();
    await change({ encryptionType: 'v2v' });
    // Set only after the draft was opened, because that reading would use up the single failure.
    await service.dev('POST', '/rules', {
      method: 'GET',
      path: 'alice-drafts/messages/\\d+$',
      times: 1,
      ...failure,
    });
    // Renewing the session could repair a 401, so the renewal fails once too.
    await service.dev('POST', '/rules', { path: 'auth/refresh', times: 1, status: 503 });
    // Not awaited: pauses between attempts run on the desk's clock, which moves only in
    // `finish()`.
    void screen.send();
    await desk.finish();
    expect([desk.said, (await read('sent')).length, desk.screen === screen]).toEqual([
      [PARTED_ON_SEND],
      0,
      true,
    ]);
  },
);

test('the user hears what another device has added to a draft whose first save a kill has interrupted', async () => {
  // The service stores the draft but its answer is lost, so this device doesn't learn the draft's
  // id.
  await service.dev('POST', '/rules', { path: DRAFT, times: 1, after: true, drop: true });
  desk.compose({ subject: 'Lunch', html: '<p>At noon?</p>' });
  desk.pass(1000);
  await eventually(async () => expect(await read('drafts')).toHaveLength(1));
  desk.die();
  const [{ id }] = (await read('drafts')) as [FullMessage];
  await other.post(DRAFT, { ...STORED, html: '<p>At noon? Or later?</p>', replaceDraftId: id });
  // The same device keeps its stored letters and the service isn't reset, as after a restart.
  const next = await openDesk(service, desk.device);
  next.outbox.lookAfterLetters();
  await next.finish();
  expect(next.said).toEqual([PARTED]);
  expect((await read('drafts')).map(({ text }) => text)).toEqual(['At noon? Or later?', 'At noon?']);
});
