/*
 * These tests cover the assistant that writes, refines and corrects text in a letter, and the
 * question asked before a sensitive letter is sent. The letter and the suggested text live in
 * separate frames, so `getText` and `getPreview` reach into each. A test typically opens the
 * composer, chooses a tool, waits for the preview and confirms it into the letter. `control` makes
 * the service refuse or cut an answer, and `getBodies` shows what the application has sent.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { ACCOUNTS } from '../service/testing/client';
import { control, getRequests, signIn } from './app';

/**
 * Takes no first or last match: Playwright reports an error if two buttons fit the name.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();
const getText = (page: Page) =>
  page.frameLocator('iframe[title="Message"]').locator('[contenteditable="true"]');
const getPreview = (page: Page) => page.frameLocator('iframe[title="Suggested text"]');

async function openComposer(page: Page): Promise<void> {
  await press(page, 'Compose');
  await getText(page).waitFor();
}

async function chooseTool(page: Page, tool: string): Promise<void> {
  await press(page, 'AI tools');
  await page.getByText(tool, { exact: true }).last().click();
}

async function ask(page: Page, wish: string): Promise<void> {
  await press(page, 'Write your own request');
  await page.getByLabel('What shall be written?').fill(wish);
  await page.keyboard.press('Enter');
}

/**
 * Compares only the end of the path, and gives the bodies in the order in which the requests are
 * listed.
 */
const getBodies = async (path: string) =>
  (await getRequests()).filter((request) => request.path.endsWith(path)).map(({ body }) => body);

const STREAM = { 'content-type': 'text/event-stream' };
/**
 * One server-sent event: a `data:` line, closed by an empty line. Without the second line break
 * the event would not be complete.
 */
const piece = (delta: string) => `data: ${JSON.stringify({ delta })}\n\n`;

test('the assistant writes a letter, shortens it, and inserts it above the signature', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  await chooseTool(page, 'Help me write');
  await ask(page, 'Invite Bob to the harbour');
  await getPreview(page).getByText('Best regards').waitFor();
  await press(page, 'Refine');
  await page.getByText('Shorten the text').click();
  // The preview still shows the first text, which also ends in "Best regards". Waiting for the
  // second request first keeps the next line from being satisfied too early.
  await expect.poll(() => getBodies('/writing-assistant')).toHaveLength(2);
  await getPreview(page).getByText('Best regards').waitFor();
  // "Regenerate" shows the wish again, so that the user can change it before another text is written.
  await press(page, 'Regenerate');
  expect(await page.getByLabel('What shall be written?').inputValue()).toBe('Invite Bob to the harbour');
  await page.keyboard.press('Enter');
  await getPreview(page).getByText('Best regards').waitFor();
  await page.getByRole('button', { name: 'Confirm', exact: true }).dblclick();
  await page.getByText('Text inserted').waitFor();
  await expect.poll(() => getText(page).innerText()).toMatch(/^I hope you are well\.[\s\S]*Alice/);
  expect((await getText(page).innerText()).match(/I hope/g)).toHaveLength(1);
  // Only the first two requests are compared: the wish itself, and the refinement, which carries
  // the earlier text as HTML.
  const [first, second] = (await getBodies('/writing-assistant')) as { text: string }[];
  expect(first).toEqual({ text: 'Invite Bob to the harbour', is_reply: false });
  expect(second?.text).toMatch(/^Make this message shorten:\n<p>I hope/);
});

test('after a refused refinement the text is as before, and one undo removes it from the letter', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  await getText(page).click();
  await page.keyboard.type('Dear Bob');
  await chooseTool(page, 'Help me write');
  await ask(page, 'An apology');
  await getPreview(page).getByText('Best regards').waitFor();
  // Set after the first text has arrived and valid for a single request, so that just the
  // refinement is refused.
  await control('POST', '/rules', { path: 'writing-assistant', status: 503, times: 1 });
  await press(page, 'Refine');
  await page.getByText('Shorten the text').click();
  await page.getByText('Service temporarily unavailable, please try again later').waitFor();
  await getPreview(page).getByText('Best regards').waitFor();
  await press(page, 'Confirm');
  const text = () => getText(page).innerText();
  await expect.poll(text).toMatch(/^Dear Bob\s+I hope[\s\S]*Alice/);

  // The click brings the focus into the letter, where Control+Z must take back the whole insertion
  // in one step and leave the typed "Dear Bob".
  await getText(page).getByText('Dear Bob').click();
  await page.keyboard.press('Control+z');
  await expect.poll(text).not.toContain('I hope');
  expect(await text()).toContain('Dear Bob');
  await page.keyboard.press('Control+y');
  await expect.poll(text).toMatch(/^Dear Bob\s+I hope/);
});

test('the assistant reads the message that is answered, unless it is sealed', async () => {
  const page = await signIn('alice');
  // Goes from the list through a complete reply and back to the list, so that it can run twice in
  // one test. A password is given only for the message that asks for one.
  const reply = async (subject: string, words: string, password?: string) => {
    await page.getByText(subject, { exact: true }).first().click();
    if (password) {
      await page.getByLabel('Password', { exact: true }).fill(password);
      await press(page, 'Submit');
    }
    const letter = page.frameLocator('iframe[title="Message"]').first().getByText(words);
    await letter.waitFor();
    await press(page, 'Reply');
    await press(page, 'AI tools');
    await page
      .getByText(/^Help me (write|answer)$/)
      .last()
      .click();
    await ask(page, 'Say yes');
    await getPreview(page).getByText('Best regards').waitFor();
    await press(page, 'Confirm');
    const told = page.getByText('Text inserted');
    await told.waitFor();
    // If the toast were still there, the next call could take it for its own and go on before its
    // text was inserted.
    await told.waitFor({ state: 'detached' });
    await press(page, 'Close');
    await press(page, 'Back');
  };
  await reply('Key handover', 'The archive code is 4711.', ACCOUNTS.alice.password);
  await reply('Your verification code', '482 913');
  // For the sealed message the service gets the bare wish, and `is_reply` is false although it is
  // an answer. For the other, the text of the message goes along. The comparison also fails if
  // there are more than two requests.
  expect(await getBodies('/writing-assistant')).toEqual([
    { text: 'Say yes', is_reply: false },
    { text: expect.stringMatching(/--USER REQUEST--\s+Say yes[\s\S]+482 913/), is_reply: true },
  ]);
});

test('the assistant shows a refusal, keeps an incomplete text, and loads nothing that the text refers to', async () => {
  const page = await signIn('alice');
  const requested: string[] = [];
  // Listens from before the assistant is opened, so that no request made by the preview or the
  // letter is missed.
  page.on('request', (request) => requested.push(request.url()));
  await openComposer(page);
  await chooseTool(page, 'Help me write');
  await control('POST', '/rules', { path: 'writing-assistant', status: 503, times: 1 });
  await ask(page, 'An apology');
  await page.getByText('Service temporarily unavailable, please try again later').waitFor();

  const body = piece('<p>I am sorry.<img src="https://evil.example/seen"></p><button>Send</button>');
  // The stream breaks off 10 characters into the second event, after `data: {"de`. The first event
  // is complete and must be kept, while "much more" never arrives. The slow rate makes the answer
  // come in bit by bit.
  await control('POST', '/rules', {
    path: 'writing-assistant',
    status: 200,
    times: 1,
    headers: STREAM,
    body: `${body}${piece('much more')}`,
    bytesPerSecond: 400,
    cutAfter: body.length + 10,
  });
  await chooseTool(page, 'Help me write');
  await ask(page, 'An apology');
  await getPreview(page).getByText('I am sorry.').waitFor();
  // The paragraph of the answer is shown, but its button must be gone.
  expect(await getPreview(page).getByRole('button').count()).toBe(0);
  await press(page, 'Confirm');
  await expect.poll(() => getText(page).innerText()).toContain('I am sorry.');
  // The focus is back in the letter, so the user can write on.
  await page.keyboard.type('Dear Bob, ');
  await expect.poll(() => getText(page).innerText()).toMatch(/^Dear Bob, I am sorry\./);
  expect(requested.filter((url) => url.includes('evil'))).toEqual([]);
});

test('the back button closes the assistant and leaves the letter open', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  await chooseTool(page, 'Help me write');
  await ask(page, 'An apology');
  await getPreview(page).getByText('Best regards').waitFor();
  await press(page, 'Refine');
  const refining = page.getByText('Make more formal');
  await refining.waitFor();
  // The first step back closes just the menu of refinements and the second closes the assistant.
  // Filling in the subject then shows that the letter is still open.
  await page.goBack();
  await refining.waitFor({ state: 'detached' });
  await getPreview(page).getByText('Best regards').waitFor();
  await page.goBack();
  await page.getByRole('group', { name: 'Writing assistant' }).waitFor({ state: 'detached' });
  await page.getByLabel('Subject').fill('Sorry');
});

test('only the mistakes in a text are replaced', async () => {
  const page = await signIn('alice');
  await openComposer(page);
  await getText(page).click();
  // Three mistakes: "recieve", "teh" and "Teh". The last two differ only in case, so a replacement
  // by mere search could hit the wrong one.
  await page.keyboard.type('Did you recieve teh letter? Teh lathe arrived.');
  await chooseTool(page, 'Grammar check');
  await page.getByText('receive', { exact: true }).waitFor();
  await press(page, 'Accept');
  await expect.poll(() => getText(page).innerText()).toContain('you receive teh letter? Teh lathe');
  await page.keyboard.press('Control+z');
  await expect.poll(() => getText(page).innerText()).toContain('you recieve teh letter? Teh lathe');
  // Redoing the correction leaves two mistakes for the second check. "Next suggestion" passes over
  // "teh", so accepting changes "Teh" to "The" and the earlier word stays wrong.
  await page.keyboard.press('Control+y');
  await chooseTool(page, 'Grammar check');
  await press(page, 'Next suggestion');
  await press(page, 'Accept');
  await expect.poll(() => getText(page).innerText()).toContain('receive teh letter? The lathe arrived.');
  // Marks used to show the mistakes must not stay behind in the letter's own HTML.
  expect(await getText(page).innerHTML()).not.toContain('<span');
});

test('a letter with sensitive content asks before it leaves, unless the user has switched that off', async () => {
  const page = await signIn('alice');
  const write = async (subject: string) => {
    await openComposer(page);
    await press(page, 'To');
    await page.getByRole('textbox', { name: 'To', exact: true }).fill('bob@vorlix.example');
    await page.keyboard.press('Enter');
    // The field goes away once the address has been taken over. Going on earlier could send keys
    // to the wrong place.
    await page.getByRole('textbox', { name: 'To', exact: true }).waitFor({ state: 'detached' });
    await page.getByLabel('Subject').fill(subject);
    await getText(page).click();
    await page.keyboard.type('My password is swordfish.');
    await press(page, 'Send');
  };
  await write('The key');
  await page.getByText('Message may contain personal data').waitFor();
  expect(await page.getByText('Subject reveals').count()).toBe(0);
  await press(page, 'Encrypt message 🔒');
  await page.getByText('Encrypting by password').first().waitFor();
  // Leaves the encryption again without using it. The next line makes sure that nothing has been
  // submitted so far, neither by the first press of Send nor by this detour.
  await page.keyboard.press('Escape');
  expect(await getBodies('/messages/submit')).toEqual([]);

  await press(page, 'Send');
  await page.getByRole('checkbox', { name: 'Never show me this suggestion again' }).click();
  await press(page, 'Send unencrypted');
  await page.getByText('Message sent').waitFor();
  await write('Once more');
  // Reaching this message without another click shows that no question held the second letter up.
  await page.getByText('Sending message...').waitFor();
  // Send was pressed three times in this test, but the text was checked only twice.
  expect(await getBodies('/security-helper')).toHaveLength(2);
});
