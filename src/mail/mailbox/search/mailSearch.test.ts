/*
 * Tests the mail search with fake timers and without a service. `openSearch` supplies surroundings
 * that record each request and let the test answer it at a chosen moment, in any order. That makes
 * overlapping requests, typing pauses and repetitions reproducible. The tests then compare the
 * requests sent, the ids shown, the number of reported failures and the state of the search.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { analytics } from '@/analytics';
import type { MessageRow } from '@/mail/records';
import { createMailSearch, sortSearchResults } from './mailSearch';

beforeEach(() => {
  vi.useFakeTimers();
  // Vitest runs the returned function after each test, so neither the fake clock nor a spy reaches
  // the next one.
  return () => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  };
});

/**
 * Rows share one date unless a test gives another, so they are sorted by id, highest first. This
 * is why an answer of 4 and 7 is shown as 7 and 4.
 */
const row = (id: number, idate = '2024-05-01T10:00:00Z') => ({ id, idate, mailbox: 'in' }) as MessageRow;

/** Opens a search whose requests the test answers. */
function openSearch() {
  const requests: { query: string; answer: (ids: number[] | null) => Promise<void> }[] = [];
  // The search asks for the folder anew on each run, so a test can switch it by assigning
  // `mailboxId`.
  const surroundings = {
    mailboxId: 'in' as string | undefined,
    shown: [] as number[],
    failures: 0,
  };
  const search = createMailSearch({
    getMailboxId: () => surroundings.mailboxId,
    findMessages: (mailboxId, params) =>
      new Promise((resolve) => {
        const answer = async (ids: number[] | null) => {
          // Null passes through as a failure, whereas an empty array is truthy and becomes an
          // answer without rows.
          resolve(ids && { rows: ids.map((id) => row(id)), hasMore: false });
          // Lets the code waiting for this promise finish before the test goes on to its
          // expectations.
          await vi.advanceTimersByTimeAsync(0);
        };
        requests.push({ query: mailboxId + params, answer });
      }),
    showResults: (rows) => {
      surroundings.shown = rows.map(({ id }) => id);
    },
    reportFailure: () => {
      surroundings.failures++;
    },
  });
  return { search, requests, surroundings, queries: () => requests.map(({ query }) => query) };
}

test('quick typing leads to one request, steady typing to one every second and a half', async () => {
  const { search, queries } = openSearch();
  for (const text of ['t', 'te', 'tea']) {
    search.handleChangeText(text);
    await vi.advanceTimersByTimeAsync(100);
  }
  // The keys were pressed at 0, 100 and 200 ms, and the clock now stands at 300. The pause of 400
  // ms counts from the last key, so the request is due at 600: 299 ms more is just too early.
  await vi.advanceTimersByTimeAsync(299);
  expect(queries()).toEqual([]);
  await vi.advanceTimersByTimeAsync(1);
  expect(queries()).toEqual(['in?search=tea']);

  // A key every 300 ms never leaves a pause of 400, so the limit of 1500 ms applies. The fifth key
  // comes at 1200 and its timer is cut to the remaining 300. The sixth key starts a new period,
  // hence the steps of five. The sixteenth text is still waiting at the end.
  for (let length = 1; length <= 16; length++) {
    search.handleChangeText('x'.repeat(length));
    await vi.advanceTimersByTimeAsync(300);
  }
  expect(queries().slice(1)).toEqual([
    `in?search=${'x'.repeat(5)}`,
    `in?search=${'x'.repeat(10)}`,
    `in?search=${'x'.repeat(15)}`,
  ]);
});

test('only the newest answer counts', async () => {
  const performed = vi.spyOn(analytics, 'logSearchPerformed');
  const { search, requests, surroundings } = openSearch();
  search.setSearchTextWithSearch('tea', 'history');
  search.setSearchTextWithSearch('R&D 100%', 'suggestion');
  expect(requests[1]?.query).toBe('in?search=R%26D%20100%25');
  await requests[1]?.answer([4, 7]);
  // The older request is answered last. Its run number is no longer the newest, so it neither
  // replaces the rows nor is logged.
  await requests[0]?.answer([1]);
  expect(surroundings.shown).toEqual([7, 4]);
  expect(performed.mock.calls).toMatchObject([[{ trigger: 'suggestion', resultsCount: 2 }]]);
});

test.each([
  ['clearing the text', (search: ReturnType<typeof createMailSearch>) => search.handleChangeText(' ')],
  ['closing', (search: ReturnType<typeof createMailSearch>) => search.reset()],
])('%s makes a running request obsolete', async (_name, act) => {
  const { search, requests, surroundings } = openSearch();
  search.setSearchTextWithSearch('tea');
  act(search);
  expect(search.state.get().step).toBe('idle');
  await requests[0]?.answer([1]);
  expect(surroundings.shown).toEqual([]);
});

test('a failed search keeps earlier results for the same text, but none for another one', async () => {
  const { search, requests, surroundings } = openSearch();
  search.setSearchTextWithSearch('tea');
  await requests[0]?.answer([1]);
  // The same folder and text are searched again, so the rows on screen still fit after the
  // failure.
  search.handleSubmit();
  await requests[1]?.answer(null);
  expect(surroundings).toMatchObject({ shown: [1], failures: 1 });

  search.setSearchTextWithSearch('coffee');
  await requests[2]?.answer(null);
  expect(surroundings).toMatchObject({ shown: [], failures: 2 });
  expect(search.state.get()).toMatchObject({ text: 'coffee', step: 'failed' });
});

test('a failed search is repeated until there is an answer, with one error message', async () => {
  const { search, requests, surroundings } = openSearch();
  search.setSearchTextWithSearch('tea');
  await requests[0]?.answer(null);
  await vi.advanceTimersByTimeAsync(3000);
  // The repetition is already running, but the step stays at failed so that the error doesn't
  // flicker. Its second failure isn't reported either.
  expect(search.state.get().step).toBe('failed');
  await requests[1]?.answer(null);
  await vi.advanceTimersByTimeAsync(6000);
  await requests[2]?.answer([1]);
  expect(surroundings).toMatchObject({ shown: [1], failures: 1 });

  search.setSearchTextWithSearch('coffee');
  await requests[3]?.answer(null);
  // Closing stops the planned repetition: even a minute later there are just the four requests.
  search.reset();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(requests).toHaveLength(4);
});

test('an answer that comes while the user types on does not end the search', async () => {
  const { search, requests, surroundings } = openSearch();
  search.setSearchTextWithSearch('te');
  search.handleChangeText('tea');
  // The failure of the shorter text arrives while the typing timer is pending. It must neither be
  // reported nor end the searching step, because the request for the longer text is about to
  // follow.
  await requests[0]?.answer(null);
  expect(search.state.get()).toMatchObject({ text: 'tea', step: 'searching' });
  expect(surroundings.failures).toBe(0);
  await vi.advanceTimersByTimeAsync(400);
  await requests[1]?.answer([]);
  expect(search.state.get().step).toBe('idle');
});

test('another folder is searched for the same text', async () => {
  const { search, requests, surroundings } = openSearch();
  search.setSearchTextWithSearch('tea');
  await requests[0]?.answer([1]);
  surroundings.mailboxId = 'work';
  // The old rows are removed at once, before the new folder answers, and the request goes out
  // without a typing pause.
  search.changeFolder();
  expect(surroundings.shown).toEqual([]);
  expect(requests[1]?.query).toBe('work?search=tea');
});

test('results are read again without a word, unless the user searches for something else', async () => {
  const { search, requests, surroundings } = openSearch();
  // Nothing has been answered yet, so this call sends no request. The count of two further down
  // confirms it.
  void search.readAgain();
  search.setSearchTextWithSearch('tea');
  await requests[0]?.answer([1]);
  void search.readAgain();
  expect(search.state.get().step).toBe('idle');
  await requests[1]?.answer([1, 2]);
  expect([surroundings.shown, requests.length]).toEqual([[2, 1], 2]);

  void search.readAgain();
  // The new search raises the run number while the rereading is under way, so the late rows for
  // the earlier text are dropped.
  search.setSearchTextWithSearch('coffee');
  await requests[3]?.answer([3]);
  await requests[2]?.answer([1, 2]);
  expect(surroundings.shown).toEqual([3]);
});

test('a search waits until the folders are known', async () => {
  const { search, surroundings, queries } = openSearch();
  surroundings.mailboxId = undefined;
  search.setSearchTextWithSearch('tea');
  // Without a folder the text is kept and the step shows searching, but no request is sent.
  // Selecting a folder starts it.
  expect(search.state.get()).toMatchObject({ text: 'tea', step: 'searching' });
  surroundings.mailboxId = 'in';
  search.changeFolder();
  expect(queries()).toEqual(['in?search=tea']);
});

test('closing reports the searches and whether a result was opened', async () => {
  const closed = vi.spyOn(analytics, 'logSearchClosed');
  const { search, requests } = openSearch();
  search.setSearchTextWithSearch('tea');
  await requests[0]?.answer([1]);
  search.markResultOpened();
  search.reset();
  // The first call reset the counters, so the second reports zero searches and no opened result.
  search.reset();
  expect(closed.mock.calls).toEqual([
    [{ performedCount: 1, openedResult: true, usedFilters: false }],
    [{ performedCount: 0, openedResult: false, usedFilters: false }],
  ]);
});

// An unreadable date parses to NaN, and so does any difference with it. NaN is falsy, so the
// comparison falls back to the ids.
test.each([
  ['the newest first', [row(1, '2024-05-01'), row(2, '2024-05-03'), row(3, '2024-05-02')], [2, 3, 1]],
  ['equal dates by id', [row(1), row(3), row(2)], [3, 2, 1]],
  ['an unreadable date by id', [row(1, 'soon'), row(2)], [2, 1]],
])('results stand in order: %s', (_name, rows, ids) =>
  expect(sortSearchResults(rows).map(({ id }) => id)).toEqual(ids),
);
