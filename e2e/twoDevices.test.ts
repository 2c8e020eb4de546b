/*
 * Lets a page write or send a letter while a second client, of the same account or of the
 * recipient, changes it or reads the result. Where that client needs a draft written in the page,
 * the test first polls until the service has stored it. Before a recipient looks, the time is
 * moved on by a request instead of a real wait.
 */
import { expect, test } from 'vitest';
import { ACCOUNTS } from '../service/testing/client';
import { control, countRequests, loseNextAnswer, service, signIn } from './app';
import { BOB, countIn, encryptByPassword, findIn, getLetter, getText, press, startLetter } from './letters';
import { tapAfterPaging } from './touch';

const SUBMIT = '/v1/messages/submit';

test('a letter that the browser has sent twice reaches its recipient once', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'Only once', 'Hello');
  await expect.poll(() => countIn('drafts', 'Only once')).toBe(1);
  // Without the answer, the page can't know whether its letter was taken, so it sends it again.
  // That makes two requests, but Bob may find only one letter.
  await loseNextAnswer(`${SUBMIT}$`);
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  expect(await countRequests(SUBMIT)).toBe(2);
  await control('POST', '/time', { addMs: 200_000 });
  const bob = await service.signedIn('bob');
  expect((await bob.get('/v1/mailboxes/bob-inbox/messages?search=Only+once')).body.results).toHaveLength(1);
  expect([await countIn('sent', 'Only once'), await countIn('drafts', 'Only once')]).toEqual([1, 0]);
});

test('a letter that was sealed on another device doesn’t leave in the clear', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'The code', '4711');
  await expect.poll(() => countIn('drafts', 'The code')).toBe(1);
  const [stored] = await findIn('drafts', 'The code');
  const { from, to, cc, bcc, subject, id } = stored!;
  const other = await service.signedIn('alice');
  const { html } = (await other.get(`/v1/mailboxes/alice-drafts/messages/${id}`)).body;
  // The same letter is stored again with an encryptionType, in place of the draft that the page
  // still has open. Its html comes in pieces, which are joined to one string.
  const draft = { from, to, cc, bcc, subject, html: html.join(''), attachments: [], encryptionType: 'v2v' };
  await other.post('/v1/messages/drafts/submit', { ...draft, replaceDraftId: id });
  await press(page, 'Send');
  await page.getByText('This draft was changed on another device. Both versions are in Drafts.').waitFor();
  await getLetter(page).getByText('4711').waitFor();
  await expect.poll(() => countIn('drafts', 'The code')).toBe(2);
  // The page has to notice the change before it submits anything. The two drafts are its own
  // version and that of the other device.
  expect(await countRequests(SUBMIT)).toBe(0);
});

const PHOTO =
  '<svg xmlns="http://www.w3.org/2000/svg" width="700" height="90"><rect width="700" height="90" fill="teal"/></svg>';

test('a photo in the text of a draft from elsewhere is there once, also for its recipient', async () => {
  const alice = await service.signedIn('alice');
  // The size counts the decoded bytes, not the base64 text: "map" becomes 4 characters, but its
  // size is 3. The cid is made from the file name, so the html can refer to the photo by it.
  const file = (filename: string, contentType: string, content: string) => ({
    ...{ filename, contentType, content, contentDisposition: 'inline' },
    ...{ size: Buffer.from(content, 'base64').length, cid: `${filename}@mail.example` },
  });
  await alice.post('/v1/messages/drafts/submit', {
    ...{ from: { address: ACCOUNTS.alice.address, name: 'Alice' }, cc: [], bcc: [] },
    ...{ to: [{ address: BOB, name: 'Bob' }], subject: 'The lake', encryptionType: null },
    html: '<p>Look:</p><img src="cid:lake.svg@mail.example">',
    attachments: [file('lake.svg', 'image/svg+xml', btoa(PHOTO)), file('map.txt', 'text/plain', btoa('map'))],
  });
  const page = await signIn('alice');
  await page.getByRole('tab', { name: /Drafts/ }).click();
  await tapAfterPaging(page, page.getByText('The lake').first());
  // The photo is 700 pixels wide. More than 300 proves that it was really drawn, even if the
  // screen scales it down.
  const isWide = (letter: ReturnType<typeof getText>) =>
    expect
      .poll(() => letter.locator('img').evaluate((image) => image.getBoundingClientRect().width))
      .toBeGreaterThan(300);
  await isWide(getText(page));
  await press(page, /^Attachments/);
  // The list has no other file, so it closes.
  await press(page, 'Remove map.txt');
  await page.getByRole('button', { name: /^Attachments/ }).waitFor({ state: 'detached' });

  // Another letter doesn't have the file, so the copy has its content.
  await getText(page).getByText('Look').click();
  // Selects the whole text, copies it and pastes it over itself. Undo then has to bring back the
  // image that refers to the attachment.
  for (const key of ['a', 'c', 'v']) await page.keyboard.press(`Control+${key}`);
  await getText(page).locator('img[src^="data:image/svg"]').waitFor();
  await page.keyboard.press('Control+z');
  await getText(page).locator('img[src^="attachment:"]').waitFor();

  await encryptByPassword(page, 'Sunflower 7');
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  await control('POST', '/time', { addMs: 71_000 });
  const other = await signIn('bob');
  await other.getByText('The lake', { exact: true }).first().click();
  await other.getByLabel('Password', { exact: true }).fill('Sunflower 7');
  await press(other, 'Unlock');
  // Measured again in Bob's browser, where the photo can come only from the letter that was sent.
  await isWide(getLetter(other).locator('body'));
});
