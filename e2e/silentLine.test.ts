/*
 * Checks that the app recovers by itself when the line falls silent during a request that the
 * service has carried out. Each exchange pairs the request to be silenced with what a person does
 * and what must come of it. One loop plays it four times on the same page, with three kinds of
 * silence and then none, so anything left stuck by one round shows in the next. The page runs on
 * an installed clock, which `passUntil` moves forward until the app's own time limits have passed.
 */
import type { Download, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { control, countRequests, getRequests, service, signIn } from './app';
import { addRecipient, BOB, countIn, findIn, getLetter, press, startLetter } from './letters';
import { expectToggle, getToggle, openSettings, readProfile } from './settings';
import { swipe } from './touch';

/**
 * On a poor line, an answer often begins, then nothing more arrives, and the connection stays open. The service has
 * carried out the request.
 */
const SILENCES: [string, object][] = [
  ['before the answer', { hold: true }],
  ['within the answer', { open: true, cutAfter: 9 }],
  ['at the end of the answer', { open: true }],
  ['never', { delayMs: 0 }],
];

const DANA = { name: 'Dana Fox', address: 'dana@foxmail.example' };

/**
 * Lets time pass on the phone until the value is right. It passes seven times as fast as here: if it ran faster, a busy
 * machine's answers would come too late as well.
 */
const passUntil = async <Value>(page: Page, read: () => Promise<Value>, expected: Value) =>
  expect
    .poll(
      async () => {
        // Time moves before the value is read, so timers due in these two seconds have already
        // fired. With a poll every 300 ms for at most 60 seconds, the page lives through about 400
        // seconds at most.
        await page.clock.runFor(2000);
        return read();
      },
      { interval: 300, timeout: 60_000 },
    )
    .toEqual(expected);

/**
 * One file for each round, chosen by the round's number, so no round asks for a file that an
 * earlier one has saved.
 */
const FILES = ['Save report.pdf', 'Save budget.xlsx', 'Save readme.txt', 'Save constructor'];

/**
 * Answers at once without waiting, which suits polling; several matches are no error, as only the
 * first counts.
 */
const isVisible = (page: Page, text: string | RegExp) => page.getByText(text).first().isVisible();

interface Folder {
  id: string;
  uids: number[];
}
/**
 * Asks the service, not the page, where a message lies. Undefined means that no folder holds it.
 */
const findFolder = async (uid: number) => {
  const { folders } = await control<{ folders: Folder[] }>('GET', '/state?user=alice');
  return folders.find(({ uids }) => uids.includes(uid))?.id;
};

async function openDigest(page: Page, number: number): Promise<void> {
  const row = page.getByText(`Digest ${number}`, { exact: true });
  // Older digests are further down, so the list is swiped up by 600 pixels at a time until the row
  // shows. The exact match keeps 'Digest 4' from finding 'Digest 41'.
  while (!(await row.isVisible())) {
    await swipe(page, { x: 200, y: 700 }, { y: 100 });
    // The next page of the list may be what waits for its answer.
    await page.clock.runFor(1000);
  }
  await row.click();
  await passUntil(page, () => getLetter(page).getByText(`digest number ${number}`).isVisible(), true);
  await press(page, 'Back');
}

/** What a person does, and what must come of it each time: also after a silence, and without a restart. */
const EXCHANGES: [
  string,
  request: { method?: string; path: string },
  act: (page: Page, round: number) => Promise<void>,
][] = [
  ['a message opens', { path: '/messages/(41|40|39|38)$' }, (page, round) => openDigest(page, 41 - round)],
  [
    'a message opens after the session has expired',
    { path: '/auth/refresh$' },
    async (page, round) => {
      // Expired anew in each round, so that opening the message first needs the refresh, which is
      // the request that falls silent.
      await control('POST', '/sessions/expire', { userId: 'u_alice', refresh: 'ok' });
      await openDigest(page, 41 - round);
    },
  ],
  [
    'new mail appears after the connection was lost',
    { path: '/ws/token$' },
    async (page, round) => {
      await control('POST', '/events', { userId: 'u_alice', name: 'disconnect' });
      // Sign-in took one token and each round takes at least one more: in round 0 the count must
      // reach 2. The mail is sent only then, so it arrives while the new connection is still being
      // made.
      await expect.poll(() => countRequests('/ws/token')).toBeGreaterThan(round + 1);
      await control('POST', '/messages', { to: 'alice', from: DANA, subject: `Lunch ${round}?` });
      await passUntil(page, () => isVisible(page, `Lunch ${round}?`), true);
    },
  ],
  [
    'a deleted message comes back by Undo',
    { path: 'mailboxes/messages$' },
    async (page) => {
      const row = page.getByText('The week in pictures', { exact: true });
      await row.click({ button: 'right' });
      await page.getByRole('menuitem', { name: 'Move message to trash' }).press('Enter');
      // Undo is pressed when the service has moved the message but the phone may not know it yet.
      // The page's clock stands aside here: it is moved only after Undo, while the outcome is
      // awaited.
      await expect.poll(() => findFolder(86)).toBe('alice-trash');
      await press(page, 'Undo');
      await passUntil(page, () => findFolder(86), 'alice-inbox');
      await row.waitFor();
    },
  ],
  [
    'a star is set and removed',
    { path: 'mailboxes/messages$' },
    async (page) => {
      // A second client reads the star from the service. Its path doesn't match the rule, so
      // reading can't use up the silence meant for the page.
      const alice = await service.signedIn('alice');
      const hasStar = async () => (await alice.get('/v1/mailboxes/alice-inbox/messages/95')).body.flagged;
      await page.getByRole('button', { name: 'Mark message as starred' }).first().click();
      await expect.poll(hasStar).toBe(true);
      await page.getByRole('button', { name: 'Remove message from starred' }).first().click();
      await passUntil(page, hasStar, false);
    },
  ],
  [
    'a setting is changed and changed back',
    { method: 'PATCH', path: 'users/profile$' },
    async (page, round) => {
      // Later rounds find the page still open. Each round goes from 24h to 12h and back, so the
      // next one starts from the same value.
      if (round === 0) await openSettings(page, 'alice', 'System preferences');
      const getFormat = async () => (await readProfile('alice')).timeFormat;
      const toggle = getToggle(page, '24-hours time format');
      await toggle.click();
      await expect.poll(getFormat).toBe('12h');
      await toggle.click();
      await passUntil(page, getFormat, '24h');
      await expectToggle(page, '24-hours time format', true);
    },
  ],
  [
    'a file is saved whole, or said not to be',
    { path: '/attachments/' },
    async (page, round) => {
      if (round === 0) {
        await page.getByText('Invoice 117', { exact: true }).click();
        await press(page, 'Attachments, 7');
      }
      const saved: Download[] = [];
      page.on('download', (download) => saved.push(download));
      const save = async () => {
        await press(page, FILES[round]!);
        await press(page, 'Save to Downloads');
      };
      await save();
      const failure = page.getByText("Couldn't download the attachment").first();
      // Either outcome is accepted, but silence is not: the file is there or the failure is said.
      // After a failure, saving once more must work, because the rule has been used up.
      await passUntil(page, async () => saved.length > 0 || (await failure.isVisible()), true);
      if (saved.length === 0) await save();
      await passUntil(page, async () => saved.length, 1);
    },
  ],
  [
    'a list that is pulled down is read',
    { path: 'alice-inbox/messages$' },
    async (page) => {
      const before = await countRequests('alice-inbox/messages');
      await swipe(page, { x: 200, y: 300 }, { y: 700 });
      // The list must have been asked for again before the indicator is checked, or its absence
      // could simply mean that the refresh hadn't begun.
      await expect.poll(() => countRequests('alice-inbox/messages')).toBeGreaterThan(before);
      await passUntil(page, () => page.getByRole('progressbar', { name: 'Refreshing' }).count(), 0);
    },
  ],
  [
    'a letter is taken back, or said to be sent',
    { path: 'messages/submit$' },
    async (page, round) => {
      const subject = `Hasty ${round}`;
      await startLetter(page, subject, 'I quit');
      await press(page, 'Send');
      // Undo has to come after the service has received the letter and before the phone has its
      // answer. One submission in each round also shows that the letter hasn't been sent twice by
      // then.
      await expect.poll(() => countRequests('messages/submit')).toBe(round + 1);
      await press(page, 'Undo');
      await passUntil(page, () => isVisible(page, /Sending canceled|Message already sent/), true);
      // The message on screen has to agree with the service: canceled means no such letter among
      // the sent ones, already sent means exactly one.
      const isCanceled = await isVisible(page, 'Sending canceled');
      expect(await countIn('sent', subject)).toBe(isCanceled ? 0 : 1);
      if (isCanceled) await page.getByRole('button', { name: 'Close', exact: true }).last().click();
    },
  ],
  [
    'a letter with the files of another one is sent',
    { path: '/attachments/' },
    async (page, round) => {
      const subject = `Papers ${round}`;
      const attachments = ['a.txt', 'b.txt'].map((filename) => ({
        filename,
        contentType: 'text/plain',
        size: 900,
      }));
      // A new letter in each round, so that files fetched for an earlier one can't be used and the
      // silence meets a real download.
      await control('POST', '/messages', { to: 'alice', from: DANA, subject, text: 'Look!', attachments });
      await page.getByText(subject, { exact: true }).click();
      await press(page, 'Forward');
      await addRecipient(page, BOB);
      await press(page, 'Send');
      const readSizes = async () =>
        (await findIn('sent', `Fwd: ${subject}`)).map((letter) =>
          letter.attachments?.map(({ size }) => size),
        );
      // One letter with two whole files. It is an empty list until the letter is sent; a letter
      // sent twice would give two inner lists, and a file cut short a smaller number than 900.
      await passUntil(page, readSizes, [[900, 900]]);
      await press(page, 'Back');
    },
  ],
];

test.each(EXCHANGES)('%s', async (_what, request, act) => {
  const page = await signIn('alice');
  await page.getByText('Key handover').waitFor();
  // Installed once the mail is on screen, so signing in runs at normal speed.
  await page.clock.install();
  for (const [round, [where, silence]] of SILENCES.entries()) {
    // `after` lets the service carry out the request before the silence, and `times` limits it to
    // the first match, so a repeated request is answered. The silence comes last and may override
    // what stands before it.
    await control('POST', '/rules', { ...request, times: 1, after: true, ...silence });
    await act(page, round).catch((failure) => {
      // Names the silence in the message, since one test covers four of them, and keeps the first
      // error as the cause.
      throw new Error(`Silent ${where}: ${failure.message}`, { cause: failure });
    });
  }
  const givenUp = (await getRequests()).filter(({ status }) => status === 499);
  // Status 499 marks requests on which the app stopped waiting. Three of the four rounds fall
  // silent, so fewer would mean that a silence never took place or was never given up.
  expect(givenUp.length).toBeGreaterThanOrEqual(3);
});
