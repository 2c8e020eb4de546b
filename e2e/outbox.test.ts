/*
 * Follows letters from the editor to the folders of the service while something interferes: a
 * second window, a lost network, a refused or slow request, a wrong clock or a closed page. The
 * tests act on the page and then ask the service what it holds, mostly by polling, since letters
 * are saved in the background. A rule is set before the step it is to disturb. Windows of one
 * context share their session and storage, which is how a second one can show a letter that the
 * service has not received.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { control, countRequests, getRequests, service, signIn } from './app';
import { countIn, countKept, findIn, getText, order, press, startLetter, write } from './letters';
import { pastePhoto } from './paste';
import { findPlace, swipe, tapAfterPaging } from './touch';

async function openSecondWindow(page: Page): Promise<Page> {
  const second = await page.context().newPage();
  await second.goto(service.url);
  await second.getByRole('button', { name: 'Compose', exact: true }).waitFor();
  return second;
}

test('a letter opened in a second window moves there with its last words', async () => {
  const first = await signIn('alice');
  await startLetter(first, 'The boat', 'It leaks');
  await expect.poll(() => countIn('drafts', 'The boat')).toBe(1);
  const second = await openSecondWindow(first);
  // Typed after the first save was seen, so the stored draft may lack these words and the second
  // window has to get them from the first.
  await write(first, ' a little');
  await second.getByRole('tab', { name: /Drafts/ }).click();
  await tapAfterPaging(second, second.getByText('The boat').first());
  await getText(second).getByText('It leaks').waitFor();
  await getText(second).getByText('a little').waitFor();
  // The editor closes here once the letter has moved, so that only one window goes on writing it.
  await getText(first).waitFor({ state: 'detached' });
  await press(second, 'Close');
  await expect.poll(() => countIn('drafts', 'The boat')).toBe(1);
});

test('without a network, a letter stands in the drafts of a second window, and moves there when it is opened', async () => {
  const first = await signIn('alice');
  const second = await openSecondWindow(first);
  await second.getByRole('tab', { name: /Drafts/ }).click();
  // Cuts off both windows, as they share the context. The row in the second one can therefore only
  // come from the browser itself.
  await first.context().setOffline(true);
  await startLetter(first, 'The anchor', 'It holds');
  const row = second.getByText('The anchor').first();
  await row.waitFor();
  await write(first, ' so far');
  await tapAfterPaging(second, row);
  await getText(second).getByText('so far').waitFor();
  await getText(first).waitFor({ state: 'detached' });
  await press(second, 'Close');
  await row.waitFor();
  await first.context().setOffline(false);
  await expect.poll(() => countIn('drafts', 'The anchor')).toBe(1);
  // The draft is now known both to the device and to the service, and must still be shown as one
  // row.
  expect(await second.getByText('The anchor').count()).toBe(1);
});

test('a second window says nothing of a letter that the first one is sending', async () => {
  const first = await signIn('alice');
  await startLetter(first, 'The harbour', 'At noon?');
  // The four seconds leave time for the second window to start while the letter is still on its
  // way.
  await control('POST', '/rules', { path: 'messages/submit', delayMs: 4000 });
  await press(first, 'Send');
  const second = await openSecondWindow(first);
  await first.getByText('Message sent').waitFor();
  await expect.poll(() => countIn('sent', 'The harbour')).toBe(1);
  // Checked only after the letter has arrived, so that a false notice has had the whole sending
  // time to appear.
  expect(await second.getByText("wasn't sent").count()).toBe(0);
  expect(await countIn('drafts', 'The harbour')).toBe(0);
});

test('on a phone whose clock is four minutes fast, a letter that arrived unheard counts as sent', async () => {
  const page = await signIn('alice');
  await page.addInitScript(() => {
    const RealDate = Date;
    // Asks RealDate, because Date.now() would come back to this function through the proxy and
    // never end. The shift is 4 * 60,000 = 240,000 milliseconds.
    const now = () => RealDate.now() + 4 * 60_000;
    globalThis.Date = new Proxy(RealDate, {
      // Only a call without arguments gets the shifted time. A given one is kept, so new Date(0)
      // is still the start of 1970.
      construct: (target, given) => new target(...((given.length > 0 ? given : [now()]) as [number])),
      get: (target, name) => (name === 'now' ? now : Reflect.get(target, name)),
    });
  });
  // An init script runs only in pages loaded after it was added, so the fast clock starts with
  // this reload.
  await page.reload();
  await startLetter(page, 'The lighthouse', 'Up the stairs');
  // The letter is taken in first and only its answer is replaced by the 504, so the page can't
  // tell from the answer that it arrived. Sending it again blindly would give two in the sent
  // folder.
  await control('POST', '/rules', { path: 'messages/submit', after: true, status: 504, times: 1 });
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  expect([await countIn('sent', 'The lighthouse'), await countIn('drafts', 'The lighthouse')]).toEqual([
    1, 0,
  ]);
});

test('an answer that was begun without a network is gone on with by the next press on Reply', async () => {
  const page = await signIn('alice');
  await page.getByText('Meeting points').first().waitFor();
  await control('POST', '/messages', {
    to: 'alice',
    from: { name: 'Dana Fox', address: 'dana@fox.example' },
    subject: 'Oars',
    text: 'Do you have two?',
  });
  await page.getByText('Oars', { exact: true }).first().click();
  await page.getByRole('button', { name: 'Reply', exact: true }).waitFor();
  await page.context().setOffline(true);
  await press(page, 'Reply');
  await write(page, 'One and a half');
  await press(page, 'Close');
  // This press has to find the answer kept on the device. A new, empty one would lack the words,
  // and could leave two drafts with the same subject.
  await press(page, 'Reply');
  await getText(page).getByText('One and a half').waitFor();
  await page.context().setOffline(false);
  await press(page, 'Close');
  await expect.poll(() => countIn('drafts', 'Re: Oars')).toBe(1);
});

test('a letter that is closed while the session can’t be renewed is in Drafts, and is stored a moment later', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'The mast', 'Three metres');
  // The rule has to stand before the session expires, or a renewal could succeed in between.
  // Expiry alone would not do, since the service is told to accept the renewal.
  const recover = await order({ path: 'auth/refresh', status: 503 });
  await control('POST', '/sessions/expire', { userId: 'u_alice', refresh: 'ok' });
  await page.keyboard.type(' and a half');
  // Typing may already have caused attempts. Counting them just before the press makes the poll
  // wait for one that comes after it.
  const renewals = await countRequests('auth/refresh');
  await press(page, 'Close');
  await expect.poll(() => countRequests('auth/refresh')).toBeGreaterThan(renewals);
  await page.getByRole('tab', { name: /Drafts/ }).click();
  await page.getByText('Three metres and a half').waitFor();
  await recover();
  const getIntros = async () => (await findIn('drafts', 'The mast')).map(({ intro }) => intro);
  // The list has one entry for each draft found, so this also fails if the letter was stored
  // twice.
  await expect.poll(getIntros).toEqual([expect.stringContaining('Three metres and a half')]);
});

const ATTACHMENTS = '/messages/\\d+/attachments/';

async function forwardInvoice(page: Page): Promise<void> {
  await page.getByText('Invoice 117', { exact: true }).first().click();
  await press(page, 'Forward');
  await write(page, 'See these');
  await press(page, 'Close');
}

/**
 * Gives one number for each draft of that subject: [0] is a single draft without files, [7] a
 * single draft with seven, and two drafts would give two numbers.
 */
const countFiles = async () =>
  (await findIn('drafts', 'Fwd: Invoice 117')).map(({ attachments }) => attachments?.length);

test('a forward that is closed while its files can’t be read is in Drafts, and gets them as soon as they can', async () => {
  const page = await signIn('alice');
  const recover = await order({ path: ATTACHMENTS, status: 503 });
  await forwardInvoice(page);
  await expect.poll(countFiles).toEqual([0]);
  await recover();
  await expect.poll(countFiles).toEqual([7]);
  expect(await page.getByText('could not be saved').count()).toBe(0);
});

test('a forward whose files are gone for good says so, and keeps its text', async () => {
  const page = await signIn('alice');
  // Unlike the 503 of the test before, a 404 is final, so the page has to report the loss instead
  // of waiting for the files.
  await order({ path: ATTACHMENTS, status: 404 });
  await forwardInvoice(page);
  await page.getByText('A file of your draft could not be saved. Attach it again.').waitFor();
  // Read once, without polling: by the time the notice is shown, the text must already be stored.
  expect(await findIn('drafts', 'Fwd: Invoice 117')).toEqual([
    expect.objectContaining({ intro: expect.stringContaining('See these') }),
  ]);
});

test('a file that the service doesn’t have yet is still in the letter after its page was killed', async () => {
  const page = await signIn('alice');
  const recover = await order({ path: 'drafts/submit', status: 503 });
  await startLetter(page, 'Plan', 'See the file');
  await press(page, 'Attach');
  // The wait begins before the click, since the event could otherwise pass unheard. It is awaited
  // only afterwards, as nothing would open the chooser before.
  const picker = page.waitForEvent('filechooser');
  await page.getByText('Choose files').click();
  await (await picker).setFiles({ name: 'a.txt', mimeType: 'text/plain', buffer: Buffer.from('4711') });
  // Before each attempt to save it, the letter is written to the device.
  const hasTried = async () =>
    (await getRequests()).some(({ body }) => JSON.stringify(body ?? '').includes('a.txt'));
  await expect.poll(hasTried).toBe(true);
  await recover();
  // The service has refused the file so far, and the reload drops what the page held in memory, so
  // the copy on the device has to supply it.
  await page.reload();
  // The text 4711 is four bytes long, so a size of 4 shows that the content came through and not
  // just the name.
  await expect
    .poll(async () => (await findIn('drafts', 'Plan')).map(({ attachments }) => attachments?.[0]?.size))
    .toEqual([4]);
  await page.getByRole('tab', { name: /Drafts/ }).waitFor();
  expect(await page.getByText('could not be saved').count()).toBe(0);
});

test('what is typed beside a pasted photo isn’t lost when the page closes five seconds later', async () => {
  const page = await signIn('alice');
  await page.clock.install();
  await startLetter(page, 'The lake', 'Look: ');
  // With three bytes for each point this is about 1000 * 840 * 3 = 2,520,000 bytes, as noise
  // doesn't shrink.
  await pastePhoto(getText(page), { width: 1000, height: 840 });
  await getText(page).locator('img').waitFor();
  // From now on the service gets no more of the letter for half a minute.
  await expect.poll(() => countIn('drafts', 'The lake')).toBe(1);
  await page.keyboard.insertText('Seen from above');
  // The editor reports a text of this size with a delay, or when it loses the focus.
  await page.getByLabel('Subject').click();
  // Goes second by second instead of jumping 5000 ahead, so that writing to the device, which
  // takes real time, can finish between the timers.
  for (let second = 0; second < 5; second += 1) {
    await page.clock.runFor(1000);
    // Is answered after what is being written.
    await countKept(page);
  }
  const next = await page.context().newPage();
  // Playwright by default closes a page without running its beforeunload handlers, so what was
  // written earlier has to be enough.
  await page.close();
  await next.goto(service.url);
  await next.getByRole('tab', { name: /Drafts/ }).click();
  await next.getByText('Look: Seen from above').waitFor();
  const getIntros = async () => (await findIn('drafts', 'The lake')).map(({ intro }) => intro);
  await expect.poll(getIntros).toEqual([expect.stringContaining('Seen from above')]);
});

test('a draft with a large photo opens with its text', async () => {
  const alice = await service.signedIn('alice');
  // 3,000,000 characters of base64 stand for 2,250,000 bytes. The test needs their size and not a
  // picture.
  const photo = `data:image/png;base64,${'A'.repeat(3_000_000)}`;
  await alice.post('/v1/messages/drafts/submit', {
    from: { name: 'Alice', address: 'alice@vorlix.example' },
    ...{ to: [], cc: [], bcc: [], attachments: [], encryptionType: null },
    subject: 'The lake',
    html: `<p>Look: <img src="${photo}"></p><p>Seen from above</p>`,
  });
  const page = await signIn('alice');
  await page.getByRole('tab', { name: /Drafts/ }).click();
  await tapAfterPaging(page, page.getByText('The lake', { exact: true }));
  await getText(page).getByText('Seen from above').waitFor();
});

/** The ids of all drafts, also of those that share a row. */
async function readDrafts(): Promise<number[]> {
  const { folders } = await control<{ folders: { id: string; uids: number[] }[] }>(
    'GET',
    '/state?user=alice',
  );
  return folders.find(({ id }) => id === 'alice-drafts')?.uids ?? [];
}

test('a row of Drafts that stands for two answers says so before it discards them', async () => {
  const page = await signIn('alice');
  await page.getByRole('tab', { name: /Drafts/ }).click();
  const row = page.getByText('Re: Team lunch', { exact: true });
  const question = page.getByRole('alertdialog');
  const discard = async () => {
    // The place is looked up for each swipe, because the row may have moved since the last one.
    const { y } = await findPlace(row);
    await swipe(page, { x: 380, y }, { x: 40 });
    await question.getByText("You are about to discard 2 drafts. This can't be undone.").waitFor();
  };
  await discard();
  await question.getByRole('button', { name: 'Cancel' }).click();
  await question.waitFor({ state: 'detached' });
  // 303 is missing from the list expected at the end, so finding it here shows that Cancel left it
  // alone.
  expect(await readDrafts()).toContain(303);
  await discard();
  await question.getByRole('button', { name: 'Discard' }).click();
  await row.waitFor({ state: 'detached' });
  await expect.poll(readDrafts).toEqual([301, 304, 305]);
});
