/*
 * Tests the reader: how messages load and show, what hostile ones can't do, and how actions on
 * them reach the service. The tests open messages through the page, while `control` delivers mail
 * and holds or changes answers, and the service's log of requests shows what the application
 * really sent. A second client, signed in as the same user, plays another device. Moves and
 * deletions can be undone for a while, so tests that want them carried out send the application to
 * the background first.
 */
import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import type { Exchange } from '../service/http/requestLog';
import { ACCOUNTS } from '../service/testing/client';
import { control, getRequests, service, signIn } from './app';
import { findPlace } from './touch';

/**
 * The exact match keeps "Key handover" from opening "Re: Key handover". The subject can still
 * occur more than once, so the first is taken.
 */
const open = (page: Page, subject: string) => page.getByText(subject, { exact: true }).first().click();
/** The topmost message, if several of a thread are unfolded. */
const getMessage = (page: Page) => page.locator('iframe[title="Message"]').first().contentFrame();
/**
 * Playwright refuses to click when two buttons have this name. Tests in which that can happen look
 * inside the toolbar instead.
 */
const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
/**
 * The button to compose belongs to the list, so it shows that the reader has closed.
 */
const waitForList = (page: Page) => page.getByRole('button', { name: 'Compose' }).waitFor();

/**
 * Reads the service's log rather than the page's, so a request counts when it has arrived there.
 */
const find = async (isWanted: (request: Exchange) => boolean) => (await getRequests()).filter(isWanted);
/**
 * Moving to a folder and moving to Trash are the same request, which differs in its destination
 * alone.
 */
const getMoves = () => find(({ method, path }) => method === 'PUT' && path === '/v1/mailboxes/messages');

test('a message of a megabyte shows its sender at once, and its text when it has loaded', async () => {
  const page = await signIn('alice');
  // Each of the repeated paragraphs has 34 characters, and 32,000 of them make 1,088,000, a little
  // over a megabyte.
  const html = `<p>The first line</p>${'<p>And one more of many lines.</p>'.repeat(32_000)}`;
  const from = { name: 'Dana Fox', address: 'dana@fox.example' };
  // The pattern fits the ids 1000 to 1099, among them that of the message posted next. The rule
  // comes first, so that no early request for the message gets past it.
  const { id } = await control<{ id: string }>('POST', '/rules', { path: '/messages/10\\d\\d$', hold: true });
  await control('POST', '/messages', { to: 'alice', from, subject: 'The whole story', html });
  await open(page, 'The whole story');
  const recipients = await findPlace(page.getByRole('button', { name: 'to Alice Hart' }));
  // 44 is a widely used least height for something that is tapped with a finger.
  expect(recipients.height).toBeGreaterThanOrEqual(44);
  await page.getByRole('progressbar', { name: 'Loading message' }).waitFor();
  // Removes the one rule by its id and lets the held answer go.
  await control('DELETE', `/rules/${id}`);
  await getMessage(page).getByText('The first line').waitFor();
});

test('a late answer never shows in another message', async () => {
  const page = await signIn('alice');
  const from = { name: 'Dana Fox', address: 'dana@fox.example' };
  // Holds the answer for the message that is posted next, so that the user can leave it before its
  // text arrives.
  const { id } = await control<{ id: string }>('POST', '/rules', { path: '/messages/1001$', hold: true });
  await control('POST', '/messages', { to: 'alice', from, subject: 'Slow', html: '<p>Slow words</p>' });
  await open(page, 'Slow');
  await page.getByRole('progressbar', { name: 'Loading message' }).waitFor();
  // The second tap of a double tap changes nothing.
  await page.getByRole('button', { name: 'Back', exact: true }).dblclick();
  await waitForList(page);
  await open(page, 'Your verification code');
  await getMessage(page).getByText('482 913').waitFor();
  await control('DELETE', `/rules/${id}`);
  // Waits until the late answer has really been given. Without this step the check below would
  // pass simply because nothing had arrived yet.
  await expect.poll(async () => (await find(({ path }) => path.endsWith('/1001'))).at(-1)?.status).toBe(200);
  expect(await getMessage(page).getByText('482 913').isVisible()).toBe(true);
});

test('a hostile message runs no script and sends no request', async () => {
  const page = await signIn('alice');
  const requested: string[] = [];
  // Also hears the requests of the message's frame. The listener has to be there before the
  // message opens.
  page.on('request', (request) => requested.push(request.url()));
  await open(page, 'You won');
  await getMessage(page).getByText('You won a prize!').waitFor();
  // Gives requests that the message might start the time to show up in the list.
  await page.waitForLoadState('networkidle');
  // A script could change the title of the application or that of its own frame, so both are
  // looked at.
  expect(await page.title()).toBe('Vorlix Mail');
  expect(
    await getMessage(page)
      .locator('html')
      .evaluate(() => document.title),
  ).not.toBe('p');
  // What doesn't begin with the service's address is kept, so a failure names the address that was
  // asked.
  expect(requested.filter((url) => !url.startsWith(service.url))).toEqual([]);
});

/**
 * Posts a message whose HTML shows its own attachment: `cid:view` in the text points to the
 * attachment with the cid `view`. The type is a parameter because a sender may give a wrong one.
 */
async function postPicture(contentType = 'image/png'): Promise<void> {
  const from = { name: 'Dana Fox', address: 'dana@fox.example' };
  const picture = readFileSync('docs/mailbox.png', 'base64');
  await control('POST', '/messages', {
    to: 'alice',
    from,
    subject: 'The view',
    html: '<p>From above</p><img src="cid:view">',
    attachments: [{ filename: 'view.png', contentType, content: picture, cid: 'view' }],
  });
}
/**
 * The width of the picture's own data, not of its place on the screen. It is 0 until the picture
 * has loaded, and the tests ask for more than 1, so that a placeholder of a single pixel doesn't
 * count either.
 */
const getPictureWidth = (page: Page) =>
  getMessage(page)
    .locator('img')
    .evaluate((image) => (image as HTMLImageElement).naturalWidth);

test('messages with wrong data from the service are listed and open, also after a restart', async () => {
  const alice = await service.signedIn('alice');
  const { body } = await alice.get('/v1/mailboxes/alice-inbox/messages');
  // A real row is the base for the wrong one. It keeps its id, which the rule for the single
  // message below needs.
  const plain = body.results.find(({ subject }: { subject: string }) => subject === 'Your verification code');
  // Each changed field has a type that the application can't expect: a number as the subject, a
  // string as the recipients, an object as the attachments.
  const strange = { ...plain, subject: 2027, intro: null, from: { name: 7 }, to: 'Alice', attachments: {} };
  // Also puts in a row that is null and one without an id. The real rows after them must still be
  // listed.
  const list = { ...body, results: [strange, null, { subject: 'No id' }, ...body.results.slice(2)] };
  // The `$` limits the rule to the list. Without it the rule would also answer requests for single
  // messages.
  await control('POST', '/rules', { method: 'GET', path: 'alice-inbox/messages$', status: 200, body: list });
  const letter = { ...strange, html: 4711, text: null };
  await control('POST', '/rules', { path: `alice-inbox/messages/${plain.id}$`, status: 200, body: letter });
  const page = await signIn('alice');
  // The first round reads the answers fresh and then reloads the page. The second opens the
  // message again with what the application has kept, and needs no restart after it.
  for (const restart of [() => page.reload(), () => undefined]) {
    await open(page, '2027');
    await getMessage(page).getByText('4711').waitFor();
    await restart();
  }
});

test('a picture whose request failed is fetched again', async () => {
  const page = await signIn('alice');
  // The rule is used up after one request, so the second try gets the picture.
  await control('POST', '/rules', { path: '/attachments/', status: 503, times: 1 });
  await postPicture();
  await open(page, 'The view');
  await getMessage(page).getByText('could not be loaded').waitFor();
  // The user does nothing between the notice and the picture: the application has to ask again by
  // itself.
  await expect.poll(() => getPictureWidth(page)).toBeGreaterThan(1);
});

test('a picture in the text is shown even if its sender doesn’t say that it is one', async () => {
  const page = await signIn('alice');
  // This type says just that the file is some data, so the application has to find out in another
  // way that it is a picture.
  await postPicture('application/octet-stream');
  await open(page, 'The view');
  await expect.poll(() => getPictureWidth(page)).toBeGreaterThan(1);
});

test('pictures that load late appear at their places, and nothing else changes', async () => {
  const page = await signIn('alice');
  const { id } = await control<{ id: string }>('POST', '/rules', { path: '/attachments/', hold: true });
  await postPicture();
  await open(page, 'The view');
  const text = getMessage(page).getByText('From above');
  await text.waitFor();
  // Holds on to this very element, whereas a locator would also find a copy. If the late picture
  // made the reader write the message anew, the old element would no longer be visible.
  const shown = await text.elementHandle();
  await control('DELETE', `/rules/${id}`);
  await expect.poll(() => getPictureWidth(page)).toBeGreaterThan(1);
  expect(await shown?.isVisible()).toBe(true);
});

test('a message of the screen’s height or more ends right below its text', async () => {
  const page = await signIn('alice');
  const from = { name: 'Dana Fox', address: 'dana@fox.example' };
  // In a frame `vh` counts from the frame's own height. If the frame simply followed its content,
  // 600 would ask for 900, and 900 for 1350, and it would go on growing.
  const html = '<div style="height:150vh">Top</div><p>The last line</p>';
  await control('POST', '/messages', { to: 'alice', from, subject: 'Tall', html });
  await open(page, 'Tall');
  const frame = page.locator('iframe[title="Message"]');
  const endsWithText = async () => {
    const [letter, line] = [
      await frame.boundingBox(),
      await getMessage(page).getByText('last').boundingBox(),
    ];
    // The space between the end of the last line and the end of the frame. With a frame from 100
    // to 1000 and a line from 960 to 980 it is 20, which passes. It is null while one of the two
    // has no place yet.
    const rest = letter && line && letter.y + letter.height - line.y - line.height;
    // Less than 0 would mean that the text is cut off, and 40 or more that there is an empty area
    // below it.
    return rest !== null && rest >= 0 && rest < 40;
  };
  await expect.poll(endsWithText).toBe(true);
});

test('a link whose text names another site asks before it opens', async () => {
  const page = await signIn('alice');
  await open(page, 'Please confirm your account');
  await getMessage(page).getByText('www.harbour-bank.example').click();
  await page.getByText('Check this link').waitFor();
  await press(page, 'Cancel');
});

test('a link whose visible text names another site asks first, and an honest one opens', async () => {
  const page = await signIn('alice');
  // The address is followed by words that the given style hides or covers. The link's text is then
  // longer than the address, although the address is all that the eye sees.
  const more = (style: string) => `www.harbour-bank.example<i style="${style}"> has more to say</i>`;
  const disguises = [
    'www.harbour<i style="font-size:0">x</i>-bank.example',
    'www.harbour<i style="color:#fff">x</i>-bank.example',
    'www.harbour<i style="position:absolute;left:-99px">x</i>-bank.example',
    '<bdo dir="rtl">elpmaxe.knab-ruobrah.www</bdo>',
    '&rarr; www.harbour-bank.example.',
    '<style>b:before{content:"www.harbour-bank"}</style><b>.example</b>',
    '<img src="cid:none" alt="www.harbour-bank.example">',
    more('color:oklch(1 0 0)'),
    more('filter:opacity(0)'),
    more('font-size:4px'),
    `<u style="position:absolute;width:300px;height:20px;background:#fff"></u>${more('')}`,
    'www.harbour-</a><a href="https://evil.example.net">bank.example',
    'www.harbour-bank</a>.example<a>',
    '<s style="color:#fff">Some words</s></a><em style="position:absolute;left:0;pointer-events:none">www.harbour-bank.example</em><a>',
  ];
  // The relative position keeps parts that are placed absolutely within their own paragraph, so
  // that one disguise doesn't cover another.
  const html = disguises
    .map((text) => `<p style="position:relative"><a href="https://evil.example.net">${text}</a></p>`)
    .join('');
  // A transparent link that covers an address. The reader turns the covered address into a link too, but a tap can't
  // reach that one.
  const veil = `<p style="position:relative;width:180px">www.harbour-bank.example<a href="https://evil.example.net" style="position:absolute;inset:0"></a></p>`;
  // Goes last, because the end of the test opens the last link. Its address has no scheme and has
  // to open with https.
  const honest = '<p><a href="//www.harbour-bank.example/help">www.harbour-bank.example</a></p>';
  const from = { name: 'Harbour Bank', address: 'service@harbour.example' };
  await control('POST', '/messages', { to: 'alice', from, subject: 'Links', html: html + veil + honest });
  await open(page, 'Links');
  const links = getMessage(page).getByRole('link');
  // The covered address is a link as well, so the place is found by its paragraph.
  const linesBelow = getMessage(page).locator('p');
  // The 14 disguises are the paragraphs 0 to 13, and the transparent link is in paragraph 14.
  for (const index of [...disguises.keys(), disguises.length]) {
    // Some links are covered on purpose, and Playwright would wait for them to become free, hence
    // `force`. The place near the corner also hits links of which little can be seen.
    await linesBelow
      .nth(index)
      .locator('a[href*="evil"]')
      .first()
      .click({ position: { x: 5, y: 5 }, force: true });
    // The same site has to be named for all the disguises, without "www" and whatever the markup
    // says.
    const warning = page.getByText(/^The link says harbour-bank\.example, but it actually opens evil/);
    await warning.waitFor();
    // Escape closes the warning. After a tap on "Cancel" the next tap would come too soon for the link below.
    await page.keyboard.press('Escape');
    // Without this wait the next round could take the old warning for its own.
    await warning.waitFor({ state: 'detached' });
  }
  const help = 'https://www.harbour-bank.example/help';
  // Set on the context because the link opens a new page, which a route of this page wouldn't
  // cover. It also keeps the request off the network.
  await page.context().route(help, (route) => route.fulfill({ body: 'Help' }));
  // The wait for the new page begins before the click, so that a page that opens quickly isn't
  // missed.
  const [opened] = await Promise.all([page.waitForEvent('popup'), links.last().click()]);
  await opened.waitForURL(help);
});

test('sealed mail found by a search asks in the reader, and stays unread when the user gives up', async () => {
  const page = await signIn('alice');
  await press(page, 'Search');
  await page.keyboard.insertText('Key handover');
  // The mailbox may show the same subject, so the row is looked for among the results alone.
  const found = page
    .getByRole('region', { name: 'Search results' })
    .getByRole('button', { name: /Key handover/ });
  await found.click();
  const password = page.getByLabel('Password', { exact: true });
  await password.waitFor();
  await page.keyboard.press('Escape');
  // The reader's menu button goes away with the reader, so this shows that giving up has closed
  // it.
  await page.getByRole('button', { name: 'More actions' }).waitFor({ state: 'hidden' });
  // Messages are marked with PATCH. An empty list means that the sealed message wasn't marked as
  // read before it was unlocked.
  expect(await find(({ method }) => method === 'PATCH')).toEqual([]);

  await found.click();
  await password.fill(ACCOUNTS.alice.password);
  await press(page, 'Submit');
  await getMessage(page).getByText('The archive code is 4711.').waitFor();
});

test('a deleted message comes back with Undo, and is moved when the application goes to the background', async () => {
  const page = await signIn('alice');
  await open(page, 'Your verification code');
  await press(page, 'Trash');
  await page.getByText('Message moved to Trash').waitFor();
  await waitForList(page);
  // The deletion can still be undone, so the service still lists the message when new mail makes the folder load again.
  const from = { name: 'Dana Fox', address: 'dana@fox.example' };
  await control('POST', '/messages', { to: 'alice', from, subject: 'Many letters', count: 3 });
  await page.getByText('Many letters').first().waitFor();
  // The folder has just loaded again with the message in it, so the application itself has to
  // leave the row out.
  expect(await page.getByText('Your verification code').isVisible()).toBe(false);
  await press(page, 'Undo');
  await open(page, 'Your verification code');
  // Undo has to stop the move before it is requested, not move the message back afterwards.
  expect(await getMoves()).toEqual([]);

  await press(page, 'Trash');
  await page.getByText('Message moved to Trash').waitFor();
  // An application in the background may be ended at any time, so the deletion can't wait any
  // longer for an Undo.
  await page.evaluate(() => window.vorlixDevice?.setAppState('background'));
  await expect.poll(async () => (await getMoves()).map(({ status }) => status)).toEqual([200]);
});

test('a message that is marked unread stays so', async () => {
  const page = await signIn('alice');
  await open(page, 'Your verification code');
  await getMessage(page).getByText('482 913').waitFor();
  await press(page, 'More actions');
  await page.getByText('Mark as unread').click();
  await waitForList(page);
  const getMarks = async () =>
    (await find(({ method }) => method === 'PATCH')).map(({ body }) => (body as { seen: boolean }).seen);
  // Opening the message sends `true` and the menu sends `false`. A third entry would mean that the
  // reader has marked the message as read again.
  await expect.poll(getMarks).toEqual([true, false]);
});

test('a message can be marked unread in a menu that was opened before the message was marked as read', async () => {
  const page = await signIn('alice');
  // The application marks a message as read in an idle moment. Here that moment comes when the test says so.
  const idle = await page.evaluateHandle(() => {
    // Collects the tasks instead of running them. This has to be in place before the message
    // opens, or the browser could mark it too early.
    const tasks: (() => void)[] = [];
    // `push` returns the new length, and this number serves as the id that `requestIdleCallback`
    // has to return.
    window.requestIdleCallback = (task) => tasks.push(task as () => void);
    return {
      run: () => {
        // `splice` empties the list before the tasks run, so a task that asks for another idle
        // moment gets it in the next run.
        for (const task of tasks.splice(0)) task();
      },
    };
  });
  await open(page, 'Your verification code');
  await getMessage(page).getByText('482 913').waitFor();
  await press(page, 'More actions');
  // Counts the marks that the service has accepted, so a request that is still on its way doesn't
  // end the wait.
  const getMarks = async () =>
    (await find(({ method, status }) => method === 'PATCH' && status === 200)).map(
      ({ body }) => (body as { seen: boolean }).seen,
    );
  await expect
    .poll(async () => {
      // Runs the tasks on each try, because the one that marks the message may be added after the
      // first.
      await idle.evaluate(({ run }) => run());
      return getMarks();
    })
    .toEqual([true]);
  // The menu has been open since before the mark, so it must have followed the change to offer
  // this.
  await page.getByText('Mark as unread').click();
  await waitForList(page);
  await expect.poll(getMarks).toEqual([true, false]);
});

test('in a thread the tab bar stands for the message unfolded last, and deletes only that one', async () => {
  const page = await signIn('alice');
  const bar = page.getByRole('toolbar');
  await open(page, 'Re: Dinner on Friday');
  // Unfolds the earlier message of the thread by the beginning of its text. It then has the
  // topmost frame, which is the one that `getMessage` reads.
  const unfold = async () => {
    await page.getByRole('button', { name: /Are you free on Friday evening/ }).click();
    await getMessage(page).getByText('the new place at the harbour').waitFor();
  };
  await unfold();
  await bar.getByRole('button', { name: 'Star', exact: true }).click();
  await bar.getByRole('button', { name: 'Unstar' }).waitFor();
  const stars = await find(({ body }) => (body as { flagged?: boolean } | null)?.flagged === true);
  // The star must go to uid 71, the message unfolded last, and not to the whole thread.
  expect(stars.map(({ body }) => body)).toEqual([
    { messages: [{ thread: expect.any(String), mailbox: 'alice-inbox', uid: 71 }], flagged: true },
  ]);

  await bar.getByRole('button', { name: 'Trash' }).click();
  await press(page, 'Undo');
  await page.getByText('Message moved to Trash').waitFor({ state: 'detached' });
  // The restored message is folded again. The tab bar stands for the other one, which has no star.
  await bar.getByRole('button', { name: 'Star', exact: true }).waitFor();
  await unfold();
  // The first tap deletes the unfolded message, and the bar then stands for the other one. The
  // second tap must not delete that as well, which the batch with a single uid below confirms.
  await bar.getByRole('button', { name: 'Trash' }).dblclick();
  await page.getByText('Message moved to Trash').waitFor();
  await getMessage(page).getByText('Eight it is.').waitFor();
  await page.evaluate(() => window.vorlixDevice?.setAppState('background'));
  await expect
    .poll(async () => (await getMoves()).map(({ body }) => body))
    .toEqual([
      {
        destination: 'alice-trash',
        batch: [{ mailbox: 'alice-inbox', uid: 71, sourceMailbox: 'alice-inbox' }],
      },
    ]);

  // The selected message is in Trash, so the bar offers to delete it, although the open message is in another folder.
  await page.getByRole('checkbox', { name: 'Select message from Dana Fox' }).click();
  await bar.getByRole('button', { name: 'Delete' }).waitFor();
});

test('a message closes when the session of its account ends', async () => {
  const page = await signIn('alice');
  await open(page, 'Your verification code');
  await getMessage(page).getByText('482 913').waitFor();
  // With the refresh refused, the application can't renew the session and has to sign the account
  // out.
  await control('POST', '/sessions/expire', { userId: 'u_alice', refresh: 'refused' });
  // The next request reveals the ended session. Another request may be faster than the star's.
  press(page, 'Star').catch(() => undefined);
  await page.getByLabel('Email address').waitFor();
  expect(await page.getByText('Lockbox').count()).toBe(0);
});

test('a message that moves to another folder stays open, and is in that folder', async () => {
  const page = await signIn('alice');
  await open(page, 'Re: Dinner on Friday');
  await getMessage(page).getByText('Eight it is.').waitFor();
  await press(page, 'More actions');
  await page.getByText('Move to').click();
  await page.getByText('Travel', { exact: true }).last().click();
  await page.getByText('Message moved to Travel').waitFor();
  // This search doesn't look into frames, so the open message itself isn't counted. It would find
  // the text in a row or in a folded message.
  expect(await page.getByText('Eight it is.').count()).toBe(0);
  // Carries out the move now, so that the star below has to address the message in its new folder.
  await page.evaluate(() => window.vorlixDevice?.setAppState('background'));
  await expect.poll(async () => (await getMoves()).map(({ status }) => status)).toEqual([200]);
  await page.getByRole('toolbar').getByRole('button', { name: 'Star', exact: true }).click();
  // The last mark must name `alice-travel`. With the old folder it would ask for a message that
  // isn't there any more.
  await expect
    .poll(async () => (await find(({ method }) => method === 'PATCH')).at(-1))
    .toMatchObject({
      status: 200,
      body: { messages: [{ mailbox: 'alice-travel', uid: 93 }], flagged: true },
    });

  // Another device moves the message to Trash, so the bar now offers to delete it.
  const alice = await service.signedIn('alice');
  // The second client moves the message from where the application has put it, which shows that
  // both agree on its place.
  const batch = [{ mailbox: 'alice-travel', uid: 93, sourceMailbox: 'alice-travel' }];
  await alice.send('PUT', '/v1/mailboxes/messages', { body: { destination: 'alice-trash', batch } });
  await page.getByRole('toolbar').getByRole('button', { name: 'Delete' }).waitFor();
});

test('a message that another device deletes says so at once, and offers no action', async () => {
  const page = await signIn('alice');
  const alice = await service.signedIn('alice');
  await open(page, 'Invoice 117');
  const bar = page.getByRole('toolbar');
  await bar.getByRole('button', { name: 'Trash' }).waitFor();
  // The message has to be on the screen before it is deleted, since the test is about taking away
  // what is already shown.
  await getMessage(page).locator('body').waitFor();
  await alice.send('DELETE', '/v1/mailboxes/alice-inbox/messages/90');
  await page.getByText(/^This message is no longer in its folder/).waitFor();
  await bar.getByRole('button', { name: 'Trash' }).waitFor({ state: 'detached' });
  // The text must be gone too, not just the buttons.
  expect(await page.locator('iframe[title="Message"]').count()).toBe(0);
});

test('the reader stops asking for the password of a message that another device deletes', async () => {
  const page = await signIn('alice');
  const alice = await service.signedIn('alice');
  await press(page, 'Search');
  await page.keyboard.insertText('Key handover');
  const results = page.getByRole('region', { name: 'Search results' });
  await results.getByRole('button', { name: /Key handover/ }).click();
  const password = page.getByLabel('Password', { exact: true });
  await password.waitFor();
  // 95 is the message whose password is being asked for at this moment.
  await alice.send('DELETE', '/v1/mailboxes/alice-inbox/messages/95');
  await password.waitFor({ state: 'detached' });
  await page.getByText(/^This message is no longer in its folder/).waitFor();
  // The way back leads to the search from which the message was opened, not to the mailbox.
  await press(page, 'Back');
  await results.waitFor();
});

test('the list stops asking for the password of a message that another device has deleted', async () => {
  const page = await signIn('alice');
  const alice = await service.signedIn('alice');
  await page.getByText('Contract', { exact: true }).first().click();
  // In the list the question is a dialog of its own, because the reader hasn't opened yet.
  const question = page.getByRole('dialog', { name: 'Unlock message' });
  await question.waitFor();
  await alice.send('DELETE', '/v1/mailboxes/alice-inbox/messages/91');
  // The password is entered after the deletion, so the notice has to take the place of the message
  // that it would have opened.
  await question.getByLabel('Password', { exact: true }).fill('Sunflower 7');
  await page.keyboard.press('Enter');
  await page.getByText(/^This message is no longer in its folder/).waitFor();
  await question.waitFor({ state: 'detached' });
});

test('the open menu shows whether another device has blocked the sender', async () => {
  const page = await signIn('alice');
  const alice = await service.signedIn('alice');
  await open(page, 'Invoice 117');
  await getMessage(page).locator('body').waitFor();
  const { body } = await alice.get('/v1/mailboxes/alice-inbox/messages/90');
  // Blocks the sender exactly as the message names it. The answer holds the id by which the block
  // is lifted later.
  const { body: blocked } = await alice.send('PUT', '/v1/blacklists/senders', { body: body.from });
  await press(page, 'More actions');
  await page.getByText('Unblock sender').waitFor();
  await page.keyboard.press('Escape');
  // The menu has to be gone before the button is pressed again, so that the next text is read from
  // a newly opened one.
  await page.getByText('Unblock sender').waitFor({ state: 'detached' });
  await alice.send('DELETE', `/v1/blacklists/senders/${blocked.id}`);
  await press(page, 'More actions');
  // Without the exact match this would also find "Unblock sender", which contains the same words.
  await page.getByText('Block sender', { exact: true }).waitFor();
});

test('selected messages of a thread are marked together', async () => {
  const page = await signIn('alice');
  const bar = page.getByRole('toolbar');
  await open(page, 'Re: Dinner on Friday');
  await page.getByRole('checkbox', { name: 'Select message from Alice Hart' }).click();
  // Once a message is selected, a tap on another one selects it too instead of unfolding it. The
  // marks below contain both.
  await page.getByRole('button', { name: /Are you free on Friday evening/ }).click();
  await bar.getByRole('button', { name: 'Mark as unread' }).click();
  // The bar offers an answer again when the selection has ended.
  await bar.getByRole('button', { name: 'Reply all' }).waitFor();
  const marks = await find(({ body }) => (body as { seen?: boolean } | null)?.seen === false);
  // Joins the messages of the requests, so it makes no difference whether they were marked in one
  // request or in two.
  expect(marks.flatMap(({ body }) => (body as { messages: { uid: number }[] }).messages)).toEqual([
    expect.objectContaining({ mailbox: 'alice-sent', uid: 203 }),
    expect.objectContaining({ mailbox: 'alice-inbox', uid: 71 }),
  ]);
});

test('a reply to sealed mail is sealed as well and quotes what was inside', async () => {
  const page = await signIn('alice');
  await open(page, 'Key handover');
  await page.getByLabel('Password', { exact: true }).fill(ACCOUNTS.alice.password);
  await press(page, 'Submit');
  await getMessage(page).getByText('The archive code is 4711.').waitFor();
  await press(page, 'Reply');
  await page.getByText('Vorlix encryption').waitFor();
  // The quote is in a frame within a frame, so all frames are searched and their quotes put into
  // one list. That list must have a single entry, so a quote that was inserted twice fails.
  await expect
    .poll(async () =>
      (await Promise.all(page.frames().map((frame) => frame.locator('blockquote').allInnerTexts()))).flat(),
    )
    .toEqual([expect.stringContaining('The archive code is 4711.')]);
});

test('a reply that was started earlier is continued', async () => {
  const page = await signIn('alice');
  const from = { name: 'Lin Park', address: 'lin@park.example' };
  const { thread, uid } = await control<{ thread: string; uid: number }>('POST', '/messages', {
    to: 'alice',
    from,
    subject: 'Which one?',
    html: '<p>The first or the second?</p>',
  });
  // Ties the draft to the message that it answers. By this reference the application can find it
  // when the user presses "Reply".
  const reply = { mailbox: 'alice-inbox', id: uid, action: 'reply', thread };
  // The draft is saved by a second client, so the application can't know it from its own storage.
  const alice = await service.signedIn('alice');
  const draft = {
    from: { address: ACCOUNTS.alice.address, name: 'Alice Hart' },
    to: [{ address: 'lin@park.example', name: 'Lin Park' }],
    cc: [],
    bcc: [],
    subject: 'Re: Which one?',
    html: '<p>The second is</p>',
    attachments: [],
    encryptionType: null,
    reference: reply,
  };
  // Makes a refused draft fail here, and not later as a missing text.
  expect((await alice.post('/v1/messages/drafts/submit', draft)).status).toBe(200);
  await open(page, 'Which one?');
  await getMessage(page).getByText('The first or the second?').waitFor();
  await press(page, 'Reply');
  // The text may be in any of the nested frames, and a single hit is enough. An empty new reply
  // has none.
  await expect
    .poll(async () =>
      (await Promise.all(page.frames().map((frame) => frame.getByText('The second is').count()))).some(
        Boolean,
      ),
    )
    .toBe(true);
});
