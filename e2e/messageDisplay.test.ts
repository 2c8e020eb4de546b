/*
 * Drives the mail page in a browser and checks how an opened message is drawn: its size,
 * scrolling, colours and place in the thread, and what stands in for it when it can't be loaded. A
 * typical test signs in, puts a message on the test service through `control`, opens it by its
 * subject and reads positions or computed styles from inside the iframe. The frame settles at its
 * own pace, so such values are mostly polled, while a plain `expect` demands that they are right
 * at that very moment. Some tests first add a rule that holds or fails chosen requests, and build
 * on the id that the next message gets.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { control, getRequests, service, signIn } from './app';
import { findMiddle, swipe } from './touch';

const DANA = { name: 'Dana Fox', address: 'dana@fox.example' };
/**
 * The title keeps out the frame of a quote, which has its own. A thread can show several messages,
 * and then this is the topmost in the document.
 */
const getFrame = (page: Page) => page.locator('iframe[title="Message"]').first();
/**
 * This is looked up anew at each use, so it still works after the page has replaced the frame.
 */
const getMessage = (page: Page) => getFrame(page).contentFrame();
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

/**
 * `letter` is spread last, so it can add a thread, password or files and override the defaults.
 * The promise settles after the click, not when the text is there, so callers wait for the text
 * themselves.
 */
async function openMessage(page: Page, subject: string, letter: object): Promise<void> {
  await control('POST', '/messages', { to: 'alice', from: DANA, subject, ...letter });
  await page.getByText(subject, { exact: true }).first().click();
}

test('on a busy phone a message shows its text as soon as some has loaded', async () => {
  const page = await signIn('alice');
  await control('POST', '/messages', { to: 'alice', from: DANA, subject: 'Busy', html: '<p>At last</p>' });
  // The message must be in the list before the slowdown begins, so that the slow part is the
  // opening alone. That is why `openMessage` isn't used here.
  await page.getByText('Busy', { exact: true }).waitFor();
  const phone = await page.context().newCDPSession(page);
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 20 });
  await page.getByText('Busy', { exact: true }).click();
  await getMessage(page).getByText('At last').waitFor();
  // The time runs from the moment the text is visible. If the progress bar has already gone by
  // then, the next wait ends at once and the difference is close to 0.
  const shownAt = Date.now();
  await page.getByRole('progressbar', { name: 'Loading message' }).waitFor({ state: 'detached' });
  expect(Date.now() - shownAt).toBeLessThan(10_000);
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 1 });
});

test('every part of a message can be reached, even if it declares a wrong width or height', async () => {
  const page = await signIn('alice');
  // Forty cells that can't wrap make the table much wider than the screen.
  const cells = Array.from(
    { length: 40 },
    (_, day) => `<td style="white-space:nowrap">Early shift ${day}</td>`,
  );
  const house = '<p>Many words about the house.</p>'.repeat(40);
  const html = `
    <p><a href="#cellar">To the cellar</a></p>
    <table><tr>${cells.join('')}</tr></table>
    <div style="height:1e9px"></div>${house}
    <h2><a name="cellar"></a>The cellar</h2><p>The last line</p>`;
  await openMessage(page, 'Shifts', { html });

  const lastCell = getMessage(page).getByText('Early shift 39');
  await lastCell.waitFor();
  // Tells how far the last cell reaches beyond the right edge of the frame. Both boxes are
  // measured in the outer page, so they can be subtracted: a cell at 900 with a width of 80, in a
  // frame from 0 to 390, gives 590. A result of 0 or less means that the cell is fully in view.
  const getRight = async () => {
    const [cell, letter] = [await lastCell.boundingBox(), await getFrame(page).boundingBox()];
    return cell!.x + cell!.width - letter!.x - letter!.width;
  };
  expect(await getRight()).toBeGreaterThan(100);
  // The wheel acts on what lies under the mouse, so the mouse has to stand on the table first.
  // Without `exact` the text would also match the cells 10 to 19.
  await getMessage(page).getByText('Early shift 1', { exact: true }).hover();
  await page.mouse.wheel(5000, 0);
  await expect.poll(getRight).toBeLessThan(1);

  // The frame must not take over the declared height of a billion pixels, or the lines after the
  // empty block would be out of reach.
  expect((await getFrame(page).boundingBox())!.height).toBeLessThan(5000);
  await getMessage(page).getByRole('link', { name: 'To the cellar' }).click();
  // Positions count from the top of the visible page, so this number falls as the link scrolls the
  // thread down to the cellar.
  const getTop = async () => (await getMessage(page).getByText('The last line').boundingBox())!.y;
  await expect.poll(getTop).toBeLessThan(800);
});

test('a finger on a wide table moves it sideways, and the thread up and down', async () => {
  const page = await signIn('alice');
  const row = `<tr>${Array.from({ length: 20 }, (_, day) => `<td nowrap>Shift ${day}</td>`).join('')}</tr>`;
  const story = '<p>Many words about the house.</p>'.repeat(20);
  await openMessage(page, 'Plan', { html: `<p>Here</p><table border="1">${row.repeat(20)}</table>${story}` });
  // The same text stands in each of the 20 rows. The tenth has table above and below it, so the
  // finger stays on the table in both swipes.
  const cell = getMessage(page).getByText('Shift 2', { exact: true }).nth(9);
  const start = await findMiddle(cell);
  await swipe(page, start, { x: start.x - 100 });
  const getPlace = async () => (await cell.boundingBox())!;
  // The finger moves by 100 but only 60 are demanded, because a browser can use up the first part
  // of a gesture before it starts to scroll.
  await expect.poll(async () => (await getPlace()).x).toBeLessThan(start.x - 60);
  // Read after the sideways swipe, so that the last check measures the second swipe alone.
  const { y } = await getPlace();
  await swipe(page, start, { y: start.y - 200 });
  await expect.poll(async () => (await getPlace()).y).toBeLessThan(y - 100);
});

test('a narrow screen neither breaks the words of a table nor cuts them off', async () => {
  const page = await signIn('alice');
  // 128 characters without a place to break: the one text here that has to be broken to fit.
  const key = '0123456789abcdef'.repeat(8);
  // The text of the last table is aligned to the right, so it would be the first to suffer if the
  // right edge were cut off.
  const html = `
    <table border="1" width="100%">
      <tr><th>Abfahrt</th><th>Ankunft</th><th>Auslastung</th><th>Preis</th><th>Summe</th></tr>
      <tr><td>07:14</td><td>11:02</td><td>mittel</td><td>129,90&nbsp;€</td><td>1.299,00&nbsp;€</td></tr>
    </table>
    <table border="1" width="100%"><tr><td>Key</td><td>${key}</td></tr></table>
    <table border="1" width="385"><tr><td align="right">252,00&nbsp;€</td></tr></table>`;
  await openMessage(page, 'Fahrplan', { html });

  const letter = getMessage(page);
  await letter.getByText(key).waitFor();
  // Lists the texts of the cells that are cut off or broken. A range around the text has one
  // rectangle per line, so more than one means that the text has wrapped. `firstChild` is the text
  // itself, so a cell added to this test must not be empty.
  const getBroken = () =>
    letter.locator('body').evaluate(({ ownerDocument }) =>
      Array.from(ownerDocument.querySelectorAll('th, td')).flatMap(({ firstChild, textContent }) => {
        const words = ownerDocument.createRange();
        words.selectNodeContents(firstChild!);
        const isCut = words.getBoundingClientRect().right > ownerDocument.documentElement.clientWidth;
        return isCut || words.getClientRects().length > 1 ? [textContent] : [];
      }),
    );
  // The key must be in the list and nothing else may be. An empty list fails too, as it would mean
  // that the key was squeezed into one line.
  await expect.poll(getBroken).toEqual([key]);
});

test('a message keeps its full size if only its empty margin is too wide', async () => {
  const page = await signIn('alice');
  const html =
    '<table width="380" cellspacing="0"><tr><td style="padding:0 40px">Dear reader</td></tr></table>';
  await openMessage(page, 'Margins', { html });
  const text = getMessage(page).getByText('Dear reader');
  await text.waitFor();
  // The element found is the cell, so its width includes the padding on both sides. The expected
  // 360 is 20 less than the 380 that the table declares.
  expect(await text.evaluate((element) => element.getBoundingClientRect().width)).toBe(360);
});

test('a message whose lines are placed by coordinates shows all of them', async () => {
  const page = await signIn('alice');
  // Elements with an absolute position add nothing to the height of the body. The last line begins
  // at 29 * 30 = 870px, so a frame sized by the body alone would hide it.
  const lines = Array.from(
    { length: 30 },
    (_, line) => `<div style="position:absolute;left:20px;top:${line * 30}px">Line ${line}</div>`,
  );
  await openMessage(page, 'Scanned', { html: `<html><body>${lines.join('')}</body></html>` });
  const last = getMessage(page).getByText('Line 29');
  // `elementFromPoint` gives null for a point outside the visible part of the frame and another
  // element if something covers the line. So this is true only if the line can really be seen. The
  // 5px keep the point off the line's edge.
  const isSeen = () =>
    last.evaluate((line) => {
      const { left, top } = line.getBoundingClientRect();
      return line.ownerDocument.elementFromPoint(left + 5, top + 5) === line;
    });
  await expect.poll(isSeen).toBe(true);
});

test('a line that the sender cuts off on purpose doesn’t shrink the message', async () => {
  const page = await signIn('alice');
  const cut = 'white-space:nowrap;overflow:hidden;text-overflow:ellipsis';
  // Both long lines stay inside boxes of their own, one clipped and one that scrolls, so neither
  // is a reason to scale the letter down.
  const html = `
    <p>New in your groups</p><div style="${cut}">${'A long first line of a post. '.repeat(9)}</div>
    <div style="overflow-x:auto"><pre style="white-space:pre">${'code to scroll in '.repeat(9)}</pre></div>`;
  await openMessage(page, 'Digest', { html });
  const text = getMessage(page).getByText('New in your groups');
  // The box is null while the text isn't laid out; the comparison then fails and is tried again. A
  // message scaled down to fit the long lines would have a lower line of text.
  await expect.poll(async () => (await text.boundingBox())?.height).toBeGreaterThan(20);
});

test.each([240, 320])(
  'every button below a message with files can be reached at a width of %i',
  async (width) => {
    const page = await signIn('alice', { viewport: { width, height: 568 } });
    const attachments = Array.from({ length: 14 }, (_, file) => ({
      filename: `scan-${file}.pdf`,
      contentType: 'application/pdf',
      size: 100,
    }));
    await openMessage(page, 'Scans', { html: '<p>Here</p>', attachments });
    // `all()` below doesn't wait for anything, so the toolbar has to be complete before the
    // buttons are collected.
    await page.getByRole('button', { name: 'Attachments, 14' }).waitFor();
    const buttons = await page.getByRole('toolbar').last().getByRole('button').all();
    const places = await Promise.all(buttons.map((button) => button.boundingBox()));
    // Without this the loop would pass over an empty list and prove nothing.
    expect(places).toHaveLength(5);
    for (const [index, place] of places.entries()) {
      // A button may begin at most 1px before its left neighbour ends: after one at 48 with a
      // width of 48, the next must start at 95 or later. The first must not start left of the
      // screen.
      expect(place!.x).toBeGreaterThanOrEqual(
        index ? places[index - 1]!.x + places[index - 1]!.width - 1 : 0,
      );
      expect(place!.x + place!.width).toBeLessThanOrEqual(width);
    }
  },
);

test('light text keeps its dark background', async () => {
  const page = await signIn('alice', { colorScheme: 'light' });
  const html = '<html><head><style>body{background:#101020;color:#fff}</style></head><body><p>Night sale</p>';
  await openMessage(page, 'Night', { html });
  await getMessage(page).getByText('Night sale').waitFor();
  const getColors = () =>
    getMessage(page)
      .locator('body')
      .evaluate((body) => {
        // The paragraph's own background is read as well. It has to stay transparent, which shows
        // that the dark colour comes from the body and wasn't painted behind the text.
        const { color, backgroundColor } = getComputedStyle(body);
        return [color, backgroundColor, getComputedStyle(body.firstElementChild!).backgroundColor];
      });
  await expect.poll(getColors).toEqual(['rgb(255, 255, 255)', 'rgb(16, 16, 32)', 'rgba(0, 0, 0, 0)']);
});

test('a sealed message for white paper is readable in the dark, and keeps its colours', async () => {
  const page = await signIn('alice', { colorScheme: 'dark' });
  // One line sets a text colour without a background, the other a background without a text
  // colour.
  const html = '<p style="color:#000">On the hook</p><p style="background:#fff3cd">by the door</p>';
  await openMessage(page, 'The keys', { html, password: 'Tide!5' });
  await page.getByPlaceholder('Type password here...').fill('Tide!5');
  await page.keyboard.press('Enter');
  const text = getMessage(page).getByText('On the hook');
  // Black text without a background of its own has to turn light, since it stands on the dark
  // page.
  await expect.poll(() => text.evaluate((line) => getComputedStyle(line).color)).toBe('rgb(234, 235, 237)');
  const marked = getMessage(page).getByText('by the door');
  const readColors = () =>
    marked.evaluate((line) => [getComputedStyle(line).backgroundColor, getComputedStyle(line).color]);
  // The pale background stays as sent, so its text has to be black, although the sender gave it no
  // colour.
  await expect.poll(readColors).toEqual(['rgb(255, 243, 205)', 'rgb(0, 0, 0)']);
});

test('the text being read stays in place when messages are added above or below it', async () => {
  const page = await signIn('alice');
  await page.getByText('Re: Garden project', { exact: true }).first().click();
  const text = getMessage(page).getByText('The seeds have arrived');
  const getTop = async () => (await text.boundingBox())?.y;
  // Both this button and the text must be there before the position is measured, because either
  // could still move the other.
  await page.getByRole('button', { name: 'Show 5 more messages' }).waitFor();
  await text.waitFor();
  const top = await getTop();
  const answer = { to: 'alice', from: DANA, subject: 'Re: Garden project', thread: 't_alice_58' };
  await control('POST', '/messages', { ...answer, html: '<p>And the gate?</p>' });
  await page.getByRole('button', { name: /And the gate/ }).waitFor();
  // This isn't polled: the text must be in place as soon as the new message shows. Polling would
  // overlook a jump that is corrected later.
  expect(await getTop()).toBe(top);

  await press(page, 'Show 5 more messages');
  await expect.poll(getTop).toBeGreaterThan(top! + 300);
  const lower = await getTop();
  // 1e10 milliseconds are about 116 days, which makes this message old enough to be added above
  // the text.
  const date = new Date(Date.now() - 1e10).toISOString();
  await control('POST', '/messages', { ...answer, date, html: '<p>Found in the cellar</p>' });
  await page.getByRole('button', { name: /Found in the cellar/ }).waitFor();
  expect(await getTop()).toBe(lower);
});

test('a picture that loads late doesn’t move the text being read below it', async () => {
  const page = await signIn('alice');
  // The rule holds back the picture until it is deleted, so the test decides when the picture
  // arrives.
  const { id } = await control<{ id: string }>('POST', '/rules', { path: '/content/mail/tall', hold: true });
  const lines = Array.from({ length: 60 }, (_, line) => `<p>Line ${line} of the story</p>`).join('');
  // The tag gives no width or height, so the page can't reserve the room beforehand.
  const picture = `<img src="${service.url}/content/mail/tall-300x700.png">`;
  await openMessage(page, 'Story', { html: picture + lines });
  const line = getMessage(page).getByText('Line 30 of');
  await line.waitFor();
  const getTop = async () => (await line.boundingBox())!.y;
  await page.mouse.move(200, 500);
  await page.mouse.wheel(0, 1200);
  let top = Number.POSITIVE_INFINITY;
  // True once two polls in a row find the line at the same place and it has been scrolled up to
  // less than 800. `top` starts at infinity, so the first poll can't succeed. Afterwards it holds
  // the resting place that the last check compares with.
  const hasComeToRest = async () => {
    const before = top;
    top = await getTop();
    return top === before && top < 800;
  };
  await expect.poll(hasComeToRest).toBe(true);
  const { height } = (await getFrame(page).boundingBox())!;
  await control('DELETE', `/rules/${id}`);
  // This growth proves that the picture has pushed the content down. Without it, the next check
  // could pass before anything had happened.
  await expect.poll(async () => (await getFrame(page).boundingBox())!.height).toBeGreaterThan(height + 600);
  await expect.poll(async () => Math.abs((await getTop()) - top)).toBeLessThan(3);
});

test('a long message of the thread unfolds at its beginning', async () => {
  const page = await signIn('alice');
  const html = `<p>It began so</p>${'<p>And went on</p>'.repeat(60)}`;
  // The first message is dated almost three hours back, so the answer that is opened below is the
  // newer one.
  const { thread } = await control<{ thread: string }>('POST', '/messages', {
    to: 'alice',
    from: DANA,
    subject: 'A story',
    html,
    date: new Date(Date.now() - 1e7).toISOString(),
  });
  await openMessage(page, 'Re: A story', { html, thread });
  await getMessage(page).getByText('It began so').waitFor();
  // The folded message is a button whose name begins with the sender and includes the start of the
  // text.
  await page.getByRole('button', { name: /^Dana Fox.*It began so/ }).click();
  await page.getByRole('button', { name: 'Fold message from Dana Fox' }).waitFor();
  await expect.poll(async () => (await getFrame(page).boundingBox())!.height).toBeGreaterThan(2000);
  // The frame is more than 2000 high by now. A top edge above 0 means that its beginning hasn't
  // been scrolled out of view.
  expect((await getFrame(page).boundingBox())!.y).toBeGreaterThan(0);
});

test('an open conversation that another device has deleted shows its next message', async () => {
  const page = await signIn('alice');
  const { thread } = await control<{ thread: string }>('POST', '/messages', {
    to: 'alice',
    from: DANA,
    subject: 'Chess',
    html: '<p>Your move</p>',
  });
  await page.getByText('Chess', { exact: true }).first().click();
  await getMessage(page).getByText('Your move').waitFor();
  // Waits until the page has asked the service for this thread, so that the deletion hits a
  // conversation that is really open.
  const isThreadRead = async () => (await getRequests()).some(({ path }) => path.endsWith(`/${thread}`));
  await expect.poll(isThreadRead).toBe(true);
  // A second session of the same account plays the other device; the page learns of the deletion
  // from the service alone.
  const tablet = await service.signedIn('alice');
  await tablet.send('DELETE', '/v1/threads', { body: { mailbox: 'alice-inbox', threads: [thread] } });
  const answer = { to: 'alice', from: DANA, subject: 'Re: Chess', thread, html: '<p>Still there?</p>' };
  await control('POST', '/messages', answer);
  await page.getByRole('button', { name: /Still there/ }).waitFor();
});

test('a deleted message of a thread shows that it is in Trash', async () => {
  const page = await signIn('alice');
  await page.getByText('Re: Dinner on Friday', { exact: true }).first().click();
  await page.getByRole('button', { name: /Are you free on Friday evening/ }).click();
  await getMessage(page).getByText('the new place at the harbour').waitFor();
  await page.getByRole('toolbar').getByRole('button', { name: 'Trash' }).click();
  // The deleted message keeps its place in the thread, and the name of its button tells where it
  // is now.
  await page.getByRole('button', { name: /In Trash.*Are you free/ }).waitFor();
  await press(page, 'Undo');
  await page.getByRole('button', { name: /In Trash/ }).waitFor({ state: 'detached' });
});

test('a message that failed to load says so, can still be starred, and loads later by itself', async () => {
  const page = await signIn('alice');
  // The rule must exist before the message does, because opening it requests it at once. It counts
  // on 1001 being the id of the first message added.
  const { id } = await control<{ id: string }>('POST', '/rules', { path: '/messages/1001$', status: 500 });
  await openMessage(page, 'Late', { html: '<p>Better late</p>' });
  await page.getByText(/^This message could not be loaded/).waitFor();
  const bar = page.getByRole('toolbar');
  await bar.getByRole('button', { name: 'Star', exact: true }).click();
  await bar.getByRole('button', { name: 'Unstar' }).waitFor();
  // Requests without a body have null here. The star must reach the service even though the text
  // of the message never arrived.
  const isStarred = async () =>
    (await getRequests()).some(({ body }) => (body as { flagged?: boolean } | null)?.flagged);
  await expect.poll(isStarred).toBe(true);
  // Nothing is pressed after the rule is gone, so the text can appear only if the page tries again
  // by itself.
  await control('DELETE', `/rules/${id}`);
  await getMessage(page).getByText('Better late').waitFor();
});

test('a deleted message says so, and an empty one is shown as empty', async () => {
  const page = await signIn('alice');
  const answer = { status: 404, body: { error: 'Message not found', message: 'Message not found' } };
  await control('POST', '/rules', { path: '/messages/1001$', ...answer });
  await openMessage(page, 'Gone', { html: '<p>Nobody reads this</p>' });
  await page.getByText(/^This message is no longer in its folder/).waitFor();
  expect(await page.getByRole('button', { name: 'Trash' }).count()).toBe(0);
  await press(page, 'Back');
  // The rule still stands, but it matches only the first id, so this second message loads
  // normally.
  await openMessage(page, 'Nothing', { html: '' });
  await page.getByText('No content').waitFor();
});

test('a quote without any markup folds if the quoted message has been read', async () => {
  const page = await signIn('alice');
  const question = '<p>Shall we meet at six by the harbour?</p>';
  const { thread } = await control<{ thread: string }>('POST', '/messages', {
    to: 'alice',
    from: DANA,
    subject: 'Six?',
    html: question,
    date: new Date(Date.now() - 1e7).toISOString(),
  });
  await page.getByText('Six?', { exact: true }).first().click();
  // The message has to be read first, since the later quote is recognised by its text.
  await getMessage(page).getByText('Shall we meet').waitFor();
  await press(page, 'Back');
  // No element encloses the quote: after a line and a header block comes the question just as it
  // was sent.
  const html = `<div>Fine.</div><hr><div id="divRplyFwdMsg"><b>From:</b> Dana<br><b>Sent:</b> Monday 3:07 PM</div>${question}`;
  await openMessage(page, 'RE: Six?', { html, thread });
  await getMessage(page).getByText('Fine.').waitFor();
  // `count` doesn't wait, so the answer's own text must be there first; otherwise 0 would only
  // mean that nothing had loaded.
  expect(await getMessage(page).getByText('Shall we meet').count()).toBe(0);
  await press(page, 'Quoted text');
  await page.frameLocator('iframe[title="Quoted text"]').getByText('Shall we meet').waitFor();
});

test('a message stays open and readable when the phone turns dark', async () => {
  const page = await signIn('alice');
  await openMessage(page, 'Dusk', { html: '<p style="color:#000">The sun goes down</p>' });
  const line = getMessage(page).getByText('The sun goes down');
  await line.waitFor();
  // If the page has no such object, nothing happens here and the check of the colour below fails.
  await page.evaluate(() => window.vorlixDevice?.setColorScheme('dark'));
  const getColor = () => line.evaluate((element) => getComputedStyle(element).color);
  await expect.poll(getColor).toBe('rgb(234, 235, 237)');
  // Going back to the list shows that the change of colours didn't disturb the navigation either.
  await press(page, 'Back');
  await page.getByRole('button', { name: 'Compose' }).waitFor();
});
