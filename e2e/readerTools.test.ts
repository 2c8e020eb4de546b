/*
 * Drives a mail app in a browser through its tools for an open message: summary, translation and
 * reading aloud. The tests sign in as alice and, except for the one about a sealed message, first
 * plant the same letter with openPlans. Rules posted to /rules then make the server hold, drop,
 * slow or refuse its answers for a path, and deleting a held rule by its id lets the answer go.
 * Results are read from the page, the letter's iframe, the recorded requests and
 * window.vorlixDevice.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { control, getRequests, signIn } from './app';
import { findPlace } from './touch';

/**
 * Without exact, Playwright matches part of a name, so "Translate" would also find "Translate to:
 * English", and a click on two matches fails.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
/**
 * Locators of the page don't look into iframes. Text of the letter is therefore found only through
 * this one, and a sentence found on the page itself comes from a tool such as the summary.
 */
const getLetter = (page: Page) => page.frameLocator('iframe[title="Message"]').first();

/**
 * Three sentences, which come back as the three lines of the copied summary.
 */
const PLANS =
  'We meet on Friday at eight by the harbour. Bring the blue folder with the plans of the house. Dana has booked a table for six people.';
const STREAM = { 'content-type': 'text/event-stream' };
/**
 * One event of the stream, ended by its blank line. JSON.stringify escapes line breaks in the
 * text, so they can't end the event early.
 */
const piece = (delta: string) => `data: ${JSON.stringify({ type: 'response.output_text.delta', delta })}\n\n`;

/**
 * Needs the message list on screen. It returns once the letter's own text shows, so that the tools
 * have an open message to work on.
 */
async function openPlans(page: Page, html = `<p>${PLANS}</p>`): Promise<void> {
  const from = { name: 'Dana Fox', address: 'dana@fox.example' };
  await control('POST', '/messages', { to: 'alice', from, subject: 'Friday evening', html });
  await page.getByText('Friday evening', { exact: true }).first().click();
  await getLetter(page).getByText('We meet on Friday').waitFor();
}

async function choose(page: Page, entry: string): Promise<void> {
  await press(page, 'More actions');
  await page.getByText(entry, { exact: true }).click();
}

/**
 * Matching the end of the path leaves out longer ones: "/translator" wouldn't count
 * "/translator/languages".
 */
const countRequests = async (path: string) =>
  (await getRequests()).filter((request) => request.path.endsWith(path)).length;

test('a summary is read once, and copied as lines', async () => {
  const page = await signIn('alice');
  await openPlans(page);
  await press(page, 'Summarize');
  await page.getByText('Dana has booked a table for six people.').waitFor();
  await press(page, 'Copy summary');
  await page.getByText('Summary copied to clipboard').waitFor();
  const copied = await page.evaluate(() => window.vorlixDevice?.getClipboard());
  expect(copied?.split('\n')).toHaveLength(3);

  // Escape leaves the summary and Back the message, so the second summary is asked for after a
  // fresh opening. The count of 1 shows that it came without another request.
  await page.keyboard.press('Escape');
  await press(page, 'Back');
  await page.getByText('Friday evening', { exact: true }).first().click();
  await press(page, 'Summarize');
  await page.getByText('Dana has booked a table for six people.').waitFor();
  expect(await countRequests('/summarizer')).toBe(1);
});

test('what has arrived of a summary stays when its connection is cut, and a refusal is told', async () => {
  const page = await signIn('alice');
  await openPlans(page);
  // With no times, the rule goes on dropping answers until it is deleted below, before the second
  // attempt.
  const { id } = await control<{ id: string }>('POST', '/rules', { path: 'summarizer', drop: true });
  await press(page, 'Summarize');
  await page.getByText('Connection lost while summarizing').waitFor();
  await control('DELETE', `/rules/${id}`);
  const arrived = piece('<ul><li>Friday at eight</li>');
  // The cut falls inside the second event: the first passes whole, then 40 of the 64 characters of
  // the second. So "and more" never arrives, while the list item before it does.
  await control('POST', '/rules', {
    path: 'summarizer',
    status: 200,
    headers: STREAM,
    body: `${arrived}${piece('and more')}`,
    bytesPerSecond: 200,
    cutAfter: arrived.length + 40,
  });
  await press(page, 'Summarize');
  await page.getByText('Friday at eight', { exact: true }).waitFor();
  await page.getByRole('button', { name: 'Copy summary', disabled: false }).click();
  await page.getByText('Summary copied to clipboard').waitFor();
  // This looks once, without waiting. A notice left over from the first attempt would fail it too.
  expect(await page.getByText('Connection lost').count()).toBe(0);
});

test('a late summary doesn’t open above another screen', async () => {
  const page = await signIn('alice');
  await openPlans(page);
  // Holds the answers to both requests below until the rule is deleted.
  const { id } = await control<{ id: string }>('POST', '/rules', { path: 'summarizer', hold: true });
  const ask = async () => {
    await press(page, 'Summarize');
    // The busy button shows that the summary is under way before the test leaves the message.
    await page.getByRole('button', { name: 'Summarizing' }).waitFor();
  };
  await ask();
  await press(page, 'Reply');
  await page.getByRole('button', { name: 'Send', exact: true }).waitFor();
  await press(page, 'Close');
  await ask();
  await press(page, 'Back');
  await page.getByText('Your verification code').first().click();
  await getLetter(page).getByText('482 913').waitFor();
  // The held answers are let go only now, when a different message is open.
  await control('DELETE', `/rules/${id}`);
  await press(page, 'Summarize');
  // The count below doesn't wait, so waiting for this text is what gives a late summary time to
  // appear.
  await page.getByText('This email is too short to summarize').waitFor();
  expect(await page.getByText('Summary', { exact: true }).count()).toBe(0);
});

test('no text of a sealed message is sent to the assistant', async () => {
  const page = await signIn('alice');
  await page.getByText('Key handover').first().click();
  await page.getByLabel('Password', { exact: true }).fill('Vorlix#2024');
  await press(page, 'Submit');
  await getLetter(page).getByText('The archive code is 4711.').waitFor();
  const refusal = page.getByText("For privacy reasons, AI can't access encrypted messages");
  await press(page, 'Summarize');
  await refusal.waitFor();
  for (const tool of ['Translate', 'Read aloud']) {
    await press(page, 'Close');
    // The refusal reads the same for each tool. Unless the old one is gone first, the next wait
    // would be met by it and prove nothing.
    await refusal.waitFor({ state: 'detached' });
    await choose(page, tool);
    await refusal.waitFor();
  }
  expect((await getRequests()).filter(({ path }) => path.includes('/ai/features/'))).toEqual([]);
});

test('a message is translated without its quote, and the original can be shown again', async () => {
  const page = await signIn('alice');
  await openPlans(page);
  // The first request for the languages fails, yet the list must still be there when it is opened.
  await control('POST', '/rules', { path: 'translator/languages', times: 1, status: 503 });
  // The $ ties the pattern to the end of the path, so that this single refusal isn't spent on
  // translator/languages.
  await control('POST', '/rules', { path: 'translator$', times: 1, status: 429 });
  await choose(page, 'Translate');
  await press(page, 'Translate to: Select language');
  await page.getByRole('radio', { name: 'English', checked: true }).waitFor();
  await page.getByRole('radio', { name: 'German' }).click();
  await press(page, 'Translate');
  await page.getByText('Too many requests. Try again later').waitFor();
  await press(page, 'Translate');
  await getLetter(page).getByText('[de] We meet on Friday').waitFor();
  await choose(page, 'Translate');
  await press(page, 'Show original');
  await getLetter(page).getByText('[de]').waitFor({ state: 'detached' });
  // The refused attempt is recorded as well, so the first entry is skipped and the second is the
  // one that succeeded.
  const [, sent] = (await getRequests()).filter(({ path }) => path.endsWith('/translator'));
  // The request names the message by mailbox and id and carries none of its text.
  expect(sent?.body).toEqual({ to: 'de', mailbox: 'alice-inbox', id: expect.any(Number) });
});

test('a message is read aloud until a call or another screen interrupts it, also in the background', async () => {
  const page = await signIn('alice');
  await openPlans(page);
  await choose(page, 'Read aloud');
  // Locators search anew at each use, so both can be made before Play exists. Pause on screen
  // means that the sound is running, Play that it has stopped.
  const [pause, play] = ['Pause', 'Play'].map((name) => page.getByRole('button', { name, exact: true }));
  await pause!.waitFor();
  await page.evaluate(() => window.vorlixDevice?.takeSpeaker());
  await play!.click();
  await pause!.waitFor();
  await page.evaluate(() => window.vorlixDevice?.setAppState('background'));
  await page.evaluate(() => window.vorlixDevice?.setAppState('active'));
  // isVisible doesn't wait: the sound must still be running right after the trip to the
  // background.
  expect(await pause!.isVisible()).toBe(true);
  await press(page, 'Reply');
  await press(page, 'Close');
  await play!.waitFor();
  await press(page, 'Rewind 10 seconds');
  await page.getByText('00:05').waitFor();
  // Makes the star fail, which brings up the notice whose place is measured below.
  await control('POST', '/rules', { method: 'PATCH', path: '/mailboxes/messages', status: 500 });
  const { y: top } = await findPlace(play!);
  await press(page, 'Star');
  const failure = page.getByText('Failed to update star status');
  // y grows downwards, so a bottom edge smaller than top means that the notice ends above the
  // player's button. Polling allows for a notice that is still to come or still moving.
  await expect
    .poll(() => failure.evaluate((toast) => toast.getBoundingClientRect().bottom))
    .toBeLessThan(top);
  await play!.click();
  await press(page, 'Close player');
  await play!.or(pause!).waitFor({ state: 'detached' });
});

test('a late recording doesn’t take the focus from a dialog, and isn’t kept on the device', async () => {
  const page = await signIn('alice');
  await openPlans(page);
  const { id } = await control<{ id: string }>('POST', '/rules', { path: 'ttv', hold: true });
  await choose(page, 'Read aloud');
  await choose(page, 'Translate');
  await press(page, 'Translate to: English');
  const german = page.getByRole('radio', { name: 'German' });
  await german.focus();
  await control('DELETE', `/rules/${id}`);
  // getByRole skips what is hidden from the accessibility tree, as things behind a dialog can be.
  // The attribute and the state "attached" find the player all the same.
  await page.locator('[aria-label="Pause"]').waitFor({ state: 'attached' });
  // Enter goes to whatever has the focus. Had the player taken it, German wouldn't be chosen.
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Translate to: German' }).waitFor();

  const listSounds = () =>
    page.evaluate(async () => {
      // The private file system of the page's origin. getDirectoryHandle rejects if the folder
      // "caches" doesn't exist, as it isn't told to create it.
      const root = await navigator.storage.getDirectory();
      const names: string[] = [];
      // @ts-expect-error: the types know no way through a folder
      for await (const name of (await root.getDirectoryHandle('caches')).keys()) names.push(name);
      return names.filter((name) => name.endsWith('.mp3'));
    });
  expect(await listSounds()).toHaveLength(1);
  await page.reload();
  await page.getByText('Friday evening', { exact: true }).first().click();
  // The recording from before the reload must go, but not at a known moment, hence the polling.
  await expect.poll(listSounds).toEqual([]);
});
