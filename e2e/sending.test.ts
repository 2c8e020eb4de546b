/*
 * Checks that a letter is neither lost nor sent twice between the composer and its recipient,
 * through undo, reloads, refusals, expired sessions and slow, failing or missing answers. A test
 * usually writes with `startLetter`, puts a rule on a path with `order`, presses Send, and later
 * calls the function that `order` returned to lift the rule. Polling `countRequests` marks the
 * moment at which a held request has reached the service. The outcome is read on the page and in
 * the mailboxes with `countIn`, `findIn` and `countKept`. Time is moved for the service by
 * `control` and for the page by its `clock`.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { ACCOUNTS } from '../service/testing/client';
import { control, countRequests, enterCredentials, getRequests, service, signIn } from './app';
import { countIn, countKept, findIn, getLetter, getText, order, press, startLetter } from './letters';
import { pastePhoto } from './paste';
import { tapAfterPaging } from './touch';

async function attach(page: Page, name: string): Promise<void> {
  await press(page, 'Attach');
  // The wait starts before the click and is awaited after it. If it started later, the file
  // chooser could open unnoticed.
  const picker = page.waitForEvent('filechooser');
  await page.getByText('Choose files').click();
  await (await picker).setFiles({ name, mimeType: 'text/plain', buffer: Buffer.from('4711') });
}

/** The width at which the picture of a letter shows. 0 until it has loaded. */
const getPictureWidth = (letter: ReturnType<typeof getLetter>) =>
  letter.locator('img').evaluate((image: HTMLImageElement) => image.naturalWidth && image.width);

test('a pasted photo, undone and sent again, arrives as a file that any mail program shows', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'The lake', 'Look: ');
  await pastePhoto(getText(page), { width: 700, height: 40 });
  await getText(page).locator('img').waitFor();
  await press(page, 'Send');
  await press(page, 'Undo');
  // Undo opens the letter again, and the picture has to load there anew. The width stays 0 until
  // it has.
  await expect.poll(() => getPictureWidth(getLetter(page))).toBeGreaterThan(300);
  expect(await page.getByRole('button', { name: /^Attachments/ }).count()).toBe(0);
  // The one inner array means exactly one draft, and its being empty means that the pasted picture
  // isn't listed as an attachment.
  await expect
    .poll(async () => (await findIn('drafts', 'The lake')).map((row) => row.attachments))
    .toEqual([[]]);
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  expect(await countIn('drafts', 'The lake')).toBe(0);

  // Takes the last submission, because the letter was sent twice and the first sending was undone.
  const sent = (await getRequests()).findLast(({ path }) => path === '/v1/messages/submit')!;
  const { html, attachments } = sent.body as { html: string; attachments: { cid: string }[] };
  expect(html).toMatch(/^<p[^>]*>Look:&nbsp;<img src="cid:[^"]+" style="max-width:100%;height:auto;">/);
  expect(attachments).toEqual([
    expect.objectContaining({
      filename: 'image-1.png',
      contentType: 'image/png',
      contentDisposition: 'inline',
    }),
  ]);
  // The picture shows only if the text and the attachment carry the same cid, so the two are
  // compared with each other and not with a fixed value.
  expect(html).toContain(`"cid:${attachments[0]!.cid}"`);

  await control('POST', '/time', { addMs: 71_000 });
  const other = await signIn('bob');
  await other.getByText('The lake', { exact: true }).first().click();
  // The width measured is the one on the screen. The picture is 700 pixels wide, so a value
  // between 300 and 392 shows that it has loaded and was shrunk to fit the page.
  await expect.poll(() => getPictureWidth(getLetter(other))).toBeGreaterThan(300);
  expect(await getPictureWidth(getLetter(other))).toBeLessThan(392);
});

test('a sealed letter with a file, undone and sent again, can be read by its recipient', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'The archive', 'The code is in the file.');
  await pastePhoto(getText(page), { width: 700, height: 40 });
  await attach(page, 'code.txt');
  await press(page, /^Encrypt:/);
  await page.getByRole('radio', { name: 'Vorlix encryption' }).click();
  await page.getByLabel('Password', { exact: true }).fill(ACCOUNTS.alice.password);
  await press(page, 'Enable Secure Mode');
  await page.getByText('Secure mode is enabled').waitFor();
  await press(page, 'Send');
  await press(page, 'Undo');
  await page.getByText('Sending canceled').waitFor();
  // Undo has to restore the encryption along with the text. Otherwise the second Send would let
  // the letter go without it.
  await page.getByRole('button', { name: 'Encrypt: Vorlix encryption' }).waitFor();

  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  await control('POST', '/time', { addMs: 71_000 });

  const other = await signIn('bob');
  await other.getByText('The archive', { exact: true }).first().click();
  await other.getByLabel('Password', { exact: true }).fill(ACCOUNTS.bob.password);
  await press(other, 'Submit');
  await getLetter(other).getByText('The code is in the file.').waitFor();
  expect(await getPictureWidth(getLetter(other))).toBeGreaterThan(300);
  const bob = await service.signedIn('bob');
  const { results } = (await bob.get('/v1/mailboxes/bob-inbox/messages?search=archive')).body;
  // The size is that of the four bytes of '4711'. The pasted picture is part of the text, so the
  // file stands alone in the list.
  expect(results).toEqual([
    expect.objectContaining({ attachments: [expect.objectContaining({ filename: 'code.txt', size: 4 })] }),
  ]);
});

test('an answer folds its unmarked quote of a letter that was sent from here', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'Six?', 'Shall we meet at six by the harbour?', 'dana@fox.example');
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  const alice = await service.signedIn('alice');
  const [sent] = (await alice.get('/v1/mailboxes/alice-sent/messages')).body.results;
  const isRead = async () => (await getRequests()).some(({ path }) => path.endsWith(`/messages/${sent.id}`));
  // Waits until the page itself has fetched the letter. The test fetches the same path just below,
  // and its own request would satisfy this check if it came first.
  await expect.poll(isRead).toBe(true);
  const { html: quoted } = (await alice.get(`/v1/mailboxes/alice-sent/messages/${sent.id}`)).body;
  const head = '<b>From:</b> Alice<br><b>Sent:</b> Monday 3:07 PM<br><b>Subject:</b> Six?';
  await control('POST', '/messages', {
    to: 'alice',
    from: { name: 'Dana Fox', address: 'dana@fox.example' },
    subject: 'RE: Six?',
    thread: sent.thread,
    html: `<div>Fine.</div><hr><div id="divRplyFwdMsg">${head}</div>${quoted.join('')}`,
  });
  await page.getByText('RE: Six?', { exact: true }).first().click();
  await getLetter(page).getByText('Fine.').waitFor();
  // The text must be missing from the message itself and appear in a frame of its own once the
  // quote is opened.
  expect(await getLetter(page).getByText('Shall we meet').count()).toBe(0);
  await press(page, 'Quoted text');
  await page.frameLocator('iframe[title="Quoted text"]').getByText('Shall we meet').waitFor();
});

test('a letter is in Drafts after its page was killed', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'An hour of writing', 'Chapter one');
  const alice = await service.signedIn('alice');
  // The reload must not come before the draft has reached the service with its text, so the test
  // polls the service and not the page.
  await expect
    .poll(async () => {
      const { results } = (await alice.get('/v1/mailboxes/alice-drafts/messages')).body;
      return results[0].intro;
    })
    .toContain('Chapter one');
  await page.reload();
  await page.getByRole('tab', { name: /Drafts/ }).click();
  await tapAfterPaging(page, page.getByText('An hour of writing').first());
  await getLetter(page).getByText('Chapter one').waitFor();
});

test('a letter that the service refuses comes back with the reason', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'Too much', 'One more');
  const refusal = { status: 403, body: { code: 'StorageLimitExceeded' } };
  // The rule refuses one submission only. The composer has to return with text and subject, and
  // with the reason for the refusal.
  await control('POST', '/rules', { path: '/messages/submit', times: 1, ...refusal });
  await press(page, 'Send');
  await page.getByText(/^Storage is full, sending is unavailable/).waitFor();
  await getLetter(page).getByText('One more').waitFor();
  expect(await page.getByLabel('Subject').inputValue()).toBe('Too much');
});

test('a letter that is undone while the service is slow never arrives', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'Too hasty', 'I quit');
  const release = await order({ path: 'messages/submit$', hold: true });
  await press(page, 'Send');
  await press(page, 'Undo');
  // While the submission is held, the page can't know yet whether the letter was taken, so it may
  // not report the cancellation before the release.
  await page.getByText('Canceling…').waitFor();
  await release();
  await page.getByText('Sending canceled').waitFor();
  await getLetter(page).getByText('I quit').waitFor();
  // Moves the service's clock far ahead, so that a letter which was merely delayed would be in
  // Bob's inbox by now.
  await control('POST', '/time', { addMs: 200_000 });
  const bob = await service.signedIn('bob');
  expect((await bob.get('/v1/mailboxes/bob-inbox/messages?search=hasty')).body.results).toEqual([]);
});

test('a letter that wasn’t sent before the page was killed says so, and opens', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'On its way', 'Or so I thought');
  // This request is held after Send, so the letter is still being sent when the page is reloaded.
  const release = await order({ path: '^/identity', hold: true });
  await press(page, 'Send');
  await page.getByText('Sending message...').waitFor();
  await page.reload();
  await release();
  // The notice comes from the restarted page, which must have kept a record of the unfinished
  // sending.
  await page.getByText("Your message wasn't sent. It is in Drafts.").waitFor();
  await press(page, 'Open');
  await getLetter(page).getByText('Or so I thought').waitFor();
});

test('without a network a letter is in Drafts at once, and can be continued there', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'In the tunnel', 'No bars');
  await page.context().setOffline(true);
  await press(page, 'Send');
  const notice = page.getByText('No connection. Your message is in Drafts.');
  await notice.waitFor();
  // The notice has a "Close" button too, so the test waits until it has gone.
  await notice.waitFor({ state: 'detached' });
  await press(page, 'Close');
  await page.getByRole('tab', { name: /Drafts/ }).click();
  await tapAfterPaging(page, page.getByText('In the tunnel').first());
  await getLetter(page).getByText('No bars').waitFor();
  await page.context().setOffline(false);
  const alice = await service.signedIn('alice');
  // Back on the network, the letter has to be in the Drafts of the service too, where other
  // devices see it.
  await expect
    .poll(async () => (await alice.get('/v1/mailboxes/alice-drafts/messages')).body.results[0].subject)
    .toBe('In the tunnel');
});

test('a letter is kept when its session expires, and leaves only when the user sends it again', async () => {
  const page = await signIn('alice');
  // No draft can be saved from here on, so the application itself has to keep the letter through
  // the expired session and the new sign-in.
  const recover = await order({ path: 'drafts/submit', status: 503 });
  await startLetter(page, 'Evening work', 'Three hours of it');
  // The next save finds the session expired, and the composer closes.
  await control('POST', '/sessions/expire', { userId: 'u_alice', refresh: 'refused' });
  await enterCredentials(page, 'alice');
  await press(page, 'Remind me later');
  await press(page, 'Profile');
  const leave = page.getByRole('button', { name: 'Log out' });
  await leave.click();
  // The first locator ignores case, so it could match this button too. The exact name picks the
  // one that confirms, which brings up the warning.
  await page.getByRole('button', { name: 'Log Out', exact: true }).click();
  await page.getByText("A message of yours isn't saved yet. It will be lost when you log out.").waitFor();
  await press(page, 'Cancel');
  await recover();
  const alice = await service.signedIn('alice');
  // Nothing asks for the save after the rule is lifted. The application repeats it in its own
  // time, hence the longer timeout.
  await expect
    .poll(async () => (await alice.get('/v1/mailboxes/alice-drafts/messages')).body.results[0].intro, {
      timeout: 30_000,
    })
    .toContain('Three hours of it');
});

/** Kills the page while the service is taking the letter. From the next start on, the page's time can be moved. */
async function killWhileSending(page: Page, subject: string): Promise<() => Promise<void>> {
  await page.clock.install();
  await startLetter(page, subject, 'Come in');
  const release = await order({ path: 'messages/submit$', hold: true });
  await press(page, 'Send');
  // The reload must hit a submission that has already reached the service. If it came earlier, the
  // letter would simply be unsent.
  await expect.poll(() => countRequests('messages/submit')).toBe(1);
  await page.reload();
  await page.getByRole('button', { name: 'Compose', exact: true }).waitFor();
  // The submission is still held. The caller decides whether the service ever finishes it.
  return release;
}

const untold = (page: Page) => page.getByText(/wasn't sent|couldn't check/);

test('after a restart, a letter that the service is still taking is found before anything is said', async () => {
  const page = await signIn('alice');
  const release = await killWhileSending(page, 'The door');
  const looks = await countRequests('alice-sent/messages');
  // Each poll runs the page's clock on by a second, which fires its timers. With 1 look at the
  // start, the loop ends at 3, so at least two further looks in Sent have found nothing.
  await expect
    .poll(async () => {
      await page.clock.runFor(1000);
      return countRequests('alice-sent/messages');
    })
    .toBeGreaterThan(looks + 1);
  // An unsuccessful look proves nothing while the service may still be taking the letter, so
  // neither notice may show yet.
  expect(await untold(page).count()).toBe(0);
  await release();
  await expect
    .poll(async () => {
      await page.clock.runFor(1000);
      return countKept(page);
    })
    .toBe(0);
  // The letter was sent once, and its draft is gone as well.
  expect([await countIn('sent', 'The door'), await countIn('drafts', 'The door')]).toEqual([1, 0]);
  expect(await untold(page).count()).toBe(0);
});

test('after a restart, a letter of which nobody can tell whether it was sent says that', async () => {
  const page = await signIn('alice');
  await killWhileSending(page, 'The window');
  // The submission stays held and Sent can't be read, so neither outcome can be confirmed and the
  // page has to say just that.
  await order({ path: 'alice-sent/messages', status: 503 });
  const notice = "We couldn't check whether your message was sent. Look in Sent before you send it again.";
  await expect
    .poll(async () => {
      await page.clock.runFor(1000);
      return page.getByText(notice).count();
    })
    .toBe(1);
  await press(page, 'Open');
  await getText(page).getByText('Come in').waitFor();
});

test('whoever finds the session expired on Send hears after the next sign-in that the letter is in Drafts', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'The anchor', 'It holds');
  // The draft has to be on the service before the session expires, because the notice will claim
  // that it is in Drafts.
  await expect.poll(() => countIn('drafts', 'The anchor')).toBe(1);
  await control('POST', '/sessions/expire', { userId: 'u_alice', refresh: 'refused' });
  await press(page, 'Send');
  await enterCredentials(page, 'alice');
  await press(page, 'Remind me later');
  await page.getByText("Your message wasn't sent. It is in Drafts.").waitFor();
  await press(page, 'Open');
  await getText(page).getByText('It holds').waitFor();
  expect([await countIn('sent', 'The anchor'), await countIn('drafts', 'The anchor')]).toEqual([0, 1]);
});

/**
 * A part of the path of the check for sensitive content. Rules and counts both match by it.
 */
const CHECK = 'features/security-helper';

test('what is typed while a letter is checked for sensitive content is checked too, and its writer decides once', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'The gate', 'It is open');
  const release = await order({ path: CHECK, hold: true });
  await press(page, 'Send');
  await expect.poll(() => countRequests(CHECK)).toBe(1);
  await page.getByLabel('Subject').fill('The back gate');
  // The second rule has to be there before the first is released. Otherwise the check of the new
  // subject could pass before anything more is typed.
  const releaseSecond = await order({ path: CHECK, hold: true });
  await release();
  await expect.poll(() => countRequests(CHECK)).toBe(2);
  // The focus is still in the subject field, so the click moves it into the text before the keys
  // are typed.
  await getText(page).click();
  await page.keyboard.type(' My password is swordfish.');
  await releaseSecond();
  await page.getByText('Message may contain personal data').waitFor();
  expect(await countIn('sent', 'The back gate')).toBe(0);
  await press(page, 'Send unencrypted');
  await page.getByText('Sending message...').waitFor();
  await expect.poll(() => countIn('sent', 'The back gate')).toBe(1);
  expect((await findIn('sent', 'The back gate'))[0]?.intro).toContain('swordfish');
  // One check for the first version, one for the new subject and one for the added sentence. "Send
  // unencrypted" starts no fourth, since the writer has decided.
  expect(await countRequests(CHECK)).toBe(3);
});

test('a failed check for sensitive content keeps no letter from leaving', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'The gate', 'My password is swordfish.');
  // The text is one that brings up the warning when the check works. Here the check fails, and the
  // letter leaves without a question and without a second attempt.
  await order({ path: CHECK, status: 503 });
  await press(page, 'Send');
  await expect.poll(() => countIn('sent', 'The gate')).toBe(1);
  expect(await countRequests(CHECK)).toBe(1);
});

test('Send breaks off the upload of the draft, which is gone in the end though it had arrived', async () => {
  const page = await signIn('alice');
  const release = await order({ path: 'drafts/submit$', hold: true });
  await startLetter(page, 'The ladder', 'Seven rungs');
  await expect.poll(() => countRequests('drafts/submit')).toBe(1);
  // Both waits start before Send, so neither event can be missed. The address of the draft ends in
  // 'drafts/submit' and so doesn't match the second wait.
  const ended = page.waitForEvent('requestfailed', (request) => request.url().endsWith('drafts/submit'));
  const left = page.waitForRequest((request) => request.url().endsWith('messages/submit'));
  await press(page, 'Send');
  // The race tells which came first. The upload of the draft has to be broken off before the
  // letter itself is submitted.
  expect(await Promise.race([ended.then(() => 'draft ended'), left.then(() => 'letter left')])).toBe(
    'draft ended',
  );
  await left;
  // The service now finishes the draft that the page had given up. It therefore appears after all,
  // and the application has to remove it.
  await release();
  await page.getByText('Message sent').waitFor();
  await expect.poll(() => countKept(page)).toBe(0);
  expect([await countIn('sent', 'The ladder'), await countIn('drafts', 'The ladder')]).toEqual([1, 0]);
});

/**
 * Type, mailbox and id make up the name under which the notification is pressed below,
 * 'email:alice-inbox:93'.
 */
const NOTICE = { type: 'email', mailbox: 'alice-inbox', id: '93', userId: 'u_alice' };

test.each<[string, (page: Page) => Promise<unknown>]>([
  ['Close', (page) => press(page, 'Close')],
  ['the back button', (page) => page.evaluate(() => window.vorlixDevice?.pressBack())],
  [
    'a tapped notification',
    async (page) => {
      await page.evaluate((data) => window.vorlixDevice?.deliverPush({ data }), NOTICE);
      const open = () => page.evaluate(() => window.vorlixDevice?.pressNotification('email:alice-inbox:93'));
      // The push is shown asynchronously, and there is nothing to press until the notification is
      // listed.
      await expect.poll(() => page.evaluate(() => window.vorlixDevice?.notifications.length)).toBe(1);
      await open();
      await page.getByRole('heading', { name: 'Re: Dinner on Friday' }).waitFor();
    },
  ],
])('a letter whose page is left by %s while Send gets it ready is sent all the same', async (_way, leave) => {
  const page = await signIn('alice');
  await startLetter(page, 'The ferry', 'At noon');
  const release = await order({ path: CHECK, hold: true });
  await press(page, 'Send');
  await expect.poll(() => countRequests(CHECK)).toBe(1);
  await leave(page);
  // The check is still held and the composer has been left, so the sending has to go on outside of
  // it.
  await page.getByText('Sending message...').waitFor();
  await release();
  await page.getByText('Message sent').waitFor();
  await expect.poll(() => countKept(page)).toBe(0);
  expect([await countIn('sent', 'The ferry'), await countIn('drafts', 'The ferry')]).toEqual([1, 0]);
});

test('a letter that was closed while it is checked comes back with the warning, and can be sent anyway', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'The gate', 'My password is swordfish.');
  const release = await order({ path: CHECK, hold: true });
  await press(page, 'Send');
  await expect.poll(() => countRequests(CHECK)).toBe(1);
  await press(page, 'Close');
  // The editor must be gone before the check is answered. Only then does the warning have to bring
  // the letter back.
  await getText(page).waitFor({ state: 'detached' });
  await release();
  await page.getByText('Message may contain personal data').waitFor();
  await press(page, 'Send unencrypted');
  await expect.poll(() => countIn('sent', 'The gate')).toBe(1);
  // The warning came from this one check, and sending anyway doesn't ask again.
  expect(await countRequests(CHECK)).toBe(1);
});

test('the check for sensitive content holds a letter for five seconds at most', async () => {
  const page = await signIn('alice');
  // The clock is replaced before Send, so the time limit of the check runs on it and five seconds
  // pass at once.
  await page.clock.install();
  await startLetter(page, 'The gate', 'It is open');
  await order({ path: CHECK, hold: true });
  await press(page, 'Send');
  await expect.poll(() => countRequests(CHECK)).toBe(1);
  await page.clock.runFor(5000);
  await page.getByText('Sending message...').waitFor();
});

test('on a silent line Send says after a quarter of a minute that there is no connection', async () => {
  const page = await signIn('alice');
  await page.clock.install();
  await startLetter(page, 'The gate', 'It is open');
  // The draft is saved before the line goes silent, which makes the later notice true.
  await expect.poll(() => countIn('drafts', 'The gate')).toBe(1);
  const [draft] = await findIn('drafts', 'The gate');
  // The pattern matches every path, so requests arrive but none is answered. To the page this
  // differs from being offline, where requests fail at once.
  await order({ path: '.', hold: true });
  await press(page, 'Send');
  await expect.poll(() => countRequests(CHECK)).toBe(1);
  await page.clock.runFor(5000);
  // After the five seconds for the check, Send turns to the saved draft. The test waits for that
  // request so that the next time limit is already running when the clock moves on.
  await expect.poll(() => countRequests(`alice-drafts/messages/${draft?.id}`)).toBe(1);
  // 5 seconds for the check and 10 for the draft make up the quarter of a minute.
  await page.clock.runFor(10_000);
  await page.getByText('No connection. Your message is in Drafts.').waitFor();
  await getText(page).getByText('It is open').waitFor();
});
