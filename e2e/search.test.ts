/*
 * Drives the search of the mail application through a browser page and checks it from both ends:
 * what the results region shows, and which requests reached the service. A test signs in, opens
 * the search and then usually types straight away, because the field already has the focus. The
 * service is steered with `control`, observed with `getRequests`, and changed through
 * `service.signedIn`, which acts as another device of the same account. Rows come and go
 * asynchronously, so the tests wait for a row or poll a value before they make checks that read
 * the page at once.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { control, getRequests, service, signIn } from './app';

/** The results. The rows of the folder are still in the page below them. */
const found = (page: Page) => page.getByRole('region', { name: 'Search results' });

/**
 * Gives the search texts in the order in which the requests are listed. A request for another
 * path, or for a list without a search text, yields an empty array, which `flatMap` drops.
 */
const getSearches = async () =>
  (await getRequests()).flatMap(({ path, query }) => (path.endsWith('/messages') && query.search) || []);

test('search finds mail as it is typed and remembers what was looked for', async () => {
  const page = await signIn('bob');
  await page.getByRole('button', { name: 'Search', exact: true }).click();
  // The search field has the focus without a tap.
  await page.keyboard.insertText('week 12');
  await found(page)
    .getByRole('button', { name: /News of week 12/ })
    .waitFor();
  // `insertText` delivers the whole text as one input event, so one request is expected. Single
  // key presses could start a search for a part of the words.
  expect(await getSearches()).toEqual(['week 12']);

  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Clear search' }).click();
  await page.getByRole('button', { name: 'week 12', exact: true }).click();
  // One search came from the typing. The other two have to come from the steps since then, which
  // are Enter and the tap on the remembered entry.
  await expect.poll(getSearches).toHaveLength(3);
  expect(await page.getByLabel('Search text').inputValue()).toBe('week 12');

  await page.getByRole('button', { name: 'Clear search' }).click();
  await page.getByRole('button', { name: 'Remove week 12 from recent searches' }).click();
  // The removed entry was the only one, so the heading has to go with it.
  await page.getByText('Recent searches').waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Cancel search' }).click();
  await page.getByRole('button', { name: 'Compose' }).waitFor();
});

test('the buttons work when the user leaves the search as soon as it opens', async () => {
  const page = await signIn('alice');
  await page.getByRole('button', { name: 'Search', exact: true }).click();
  await page.keyboard.press('Escape');
  // A click waits until the button really receives the pointer. If anything of the search that was
  // just left still covered the page, this step would time out.
  await page.getByRole('button', { name: 'Filter', exact: true }).click();
  await page.getByRole('dialog', { name: 'Filter' }).waitFor();
});

test('a search with more results than the service sends says so', async () => {
  const page = await signIn('alice');
  await page.getByRole('button', { name: 'Search', exact: true }).click();
  await page.keyboard.type('digest');
  const status = found(page).getByRole('status');
  await expect.poll(() => status.innerText()).toBe('More than 30 results');
  // The wheel scrolls whatever lies under the mouse, so the pointer has to be over the results
  // first.
  await found(page).hover();
  const end = found(page).getByText(/^Only the newest results are shown/);
  // `isVisible` answers at once instead of waiting. Each poll therefore scrolls another 2000
  // pixels before it looks, until the closing line is there.
  const isInSight = async () => {
    await page.mouse.wheel(0, 2000);
    return end.isVisible();
  };
  await expect.poll(isInSight).toBe(true);
  await page.getByLabel('Search text').fill('digest 4');
  // The digests are numbered up to 44, so "digest 4" matches 4 and 40 to 44, which makes 6. That
  // is below the limit of 30, and the closing line must be gone.
  await expect.poll(() => status.innerText()).toBe('6 results');
  expect(await end.count()).toBe(0);
});

test('older results follow when the newest ones have left the folder', async () => {
  const page = await signIn('alice');
  await page.getByRole('button', { name: 'Search', exact: true }).click();
  await page.keyboard.type('digest');
  // The `\b` ends the number: without it, a pattern for Digest 1 would also match Digest 14.
  const letter = (number: number) =>
    found(page).getByRole('button', { name: new RegExp(`Digest ${number}\\b`) });
  await letter(44).waitFor();
  const elsewhere = await service.signedIn('alice');
  // The uids run from 44 - 0 = 44 down to 44 - 29 = 15, which are the 30 newest digests and so the
  // whole first set of results.
  const batch = Array.from({ length: 30 }, (_, place) => ({
    mailbox: 'alice-inbox',
    uid: 44 - place,
    sourceMailbox: 'alice-inbox',
  }));
  await elsewhere.send('PUT', '/v1/mailboxes/messages', { body: { destination: 'alice-trash', batch } });
  // Digest 14 was not among the first 30 results, so its row shows that older ones were fetched.
  // 44 - 30 = 14 are left in the folder.
  await letter(14).waitFor();
  await expect.poll(() => found(page).getByRole('status').innerText()).toBe('14 results');
});

test('the results are where they were after one of them was read and starred', async () => {
  const page = await signIn('alice');
  await page.getByRole('button', { name: 'Search', exact: true }).click();
  await page.keyboard.type('digest');
  await found(page).hover();
  await page.mouse.wheel(0, 1200);
  const letter = found(page).getByRole('button', { name: /Digest 25\b/ });
  // Hovering scrolls the row into view if necessary. It comes before the measurement so that the
  // later click doesn't move the list any more.
  await letter.hover();
  const place = (await letter.boundingBox())?.y;
  await letter.click();
  await page.getByRole('button', { name: 'Star', exact: true }).click();
  // The button changes its name once the star is set, so the test goes back with a changed message
  // and not with a pending one.
  await page.getByRole('button', { name: 'Unstar', exact: true }).waitFor();
  await page.getByRole('button', { name: 'Back', exact: true }).click();
  await letter.waitFor();
  expect((await letter.boundingBox())?.y).toBe(place);
});

test('a failed search shows an error and no older results, and is repeated', async () => {
  const page = await signIn('bob');
  await page.getByRole('button', { name: 'Search', exact: true }).click();
  await page.keyboard.type('week 12');
  await found(page)
    .getByRole('button', { name: /News of week 12/ })
    .waitFor();

  // The rule is used up by one answer: the first search after it fails and the next one succeeds.
  await control('POST', '/rules', { path: 'search=', status: 500, times: 1 });
  await page.getByLabel('Search text').fill('harbour');
  await page.getByText('Search failed. Please try again.').waitFor();
  expect(
    await found(page)
      .getByRole('button', { name: /News of week/ })
      .count(),
  ).toBe(0);
  expect(await page.getByText('Nothing found').count()).toBe(0);
  // Nothing is typed or tapped after the failure, so this row can only come from a search that the
  // application repeated by itself.
  await found(page)
    .getByRole('button', { name: /News of week 20/ })
    .waitFor();

  const status = found(page).getByRole('status');
  await expect.poll(() => status.innerText()).toMatch(/^\d+ results$/);
  await page.getByLabel('Search text').fill('no such word');
  await expect.poll(() => status.innerText()).toBe('Nothing found');
});

test('a message leaves the results when it is deleted here or on another device', async () => {
  const page = await signIn('bob');
  await page.getByRole('button', { name: 'Search', exact: true }).click();
  await page.keyboard.type('news of week');
  const letter = (week: number) =>
    found(page).getByRole('button', { name: new RegExp(`News of week ${week}\\b`) });
  // A tap on the sender's picture selects the row.
  await letter(20).click({ position: { x: 40, y: 40 } });
  await page.getByRole('button', { name: 'Trash', exact: true }).click();
  // The row has to leave and return without a new search text, so the shown results themselves
  // must follow the deletion and its undoing.
  await letter(20).waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Undo' }).click();
  await letter(20).waitFor();

  const elsewhere = await service.signedIn('bob');
  const { body } = await elsewhere.get('/v1/mailboxes/bob-inbox/messages?search=news%20of%20week%2019');
  const [{ mailbox, id }] = body.results;
  await elsewhere.send('DELETE', `/v1/mailboxes/${mailbox}/messages/${id}`);
  // The page did nothing here. It has to learn of the deletion from the service.
  await letter(19).waitFor({ state: 'detached' });

  await letter(18).click({ position: { x: 40, y: 40 } });
  await page.getByRole('button', { name: 'Trash', exact: true }).click();
  // The search text changes while the message is in the trash, so Undo has to bring the row back
  // into results that were loaded without it.
  await page.getByLabel('Search text').fill('news of week 18');
  await page.getByText('Nothing found', { exact: true }).last().waitFor();
  await page.getByRole('button', { name: 'Undo' }).click();
  await letter(18).waitFor();
});
