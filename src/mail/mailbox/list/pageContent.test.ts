/*
 * Checks how judgeList turns what is known of a list into the state of its end. Each case starts
 * from an empty list at rest, changes some of its fields and names the expected end, with "next
 * page" added when that page is due. The cases go from folders that are empty or unread, through
 * lists that have lost all their rows, to lists that still have some.
 */
import { expect, test } from 'vitest';
import { judgeList, type KnownList, NO_ATTEMPT } from './pageContent';

const UNDER_WAY = { isUnderWay: true, hasFailed: false };
const FAILED = { isUnderWay: false, hasFailed: true };
/**
 * judgeList looks at the failure first, so the end stays "failed" while the next attempt runs.
 */
const TRYING_AGAIN = { isUnderWay: true, hasFailed: true };

const WHOLE = { total: 0 };
const FIRST = { total: 65, nextCursor: 'next' };
/** The beginning of a long list, as the device keeps it. */
const CUT = { total: 65 };

/**
 * With no cursor and no mark of being outdated this alone gives "final", so a case shows the
 * effect of its own changes.
 */
const atRest: KnownList = {
  page: WHOLE,
  rows: 0,
  isOutdated: false,
  beginning: NO_ATTEMPT,
  nextPage: NO_ATTEMPT,
};

test.each<[string, Partial<KnownList>, string]>([
  ['a folder that the service calls empty', {}, 'final'],
  ['an empty folder that is read again, or could not be', { beginning: TRYING_AGAIN }, 'final'],
  ['a folder that was empty before mail came in', { isOutdated: true }, 'loading'],
  ['a folder that was never read', { page: undefined }, 'loading'],
  ['a folder that fails to load', { page: undefined, beginning: FAILED }, 'failed'],
  ['the next attempt', { page: undefined, beginning: TRYING_AGAIN }, 'failed'],

  ['all rows have left a list with a next page', { page: FIRST }, 'loading, next page'],
  ['the next page is on its way', { page: FIRST, nextPage: UNDER_WAY }, 'loading'],
  ['the next page could not be had', { page: FIRST, nextPage: FAILED }, 'failed'],
  ['the refresh failed, but not the next page', { page: FIRST, beginning: FAILED }, 'loading, next page'],
  ['another device has cleared an old list', { page: FIRST, isOutdated: true }, 'loading'],
  ['all rows have left a list from the device', { page: CUT, isOutdated: true, beginning: FAILED }, 'failed'],

  ['a list with all its rows', { rows: 5, page: { total: 5 } }, 'final'],
  ['a short list from the device', { rows: 5, page: { total: 5 }, isOutdated: true }, 'final'],
  ['a long list from the device', { rows: 30, page: CUT, isOutdated: true, beginning: FAILED }, 'failed'],
  ['a list that goes on', { rows: 5, page: FIRST }, 'open, next page'],
  ['more rows are on their way', { rows: 5, page: FIRST, nextPage: UNDER_WAY }, 'loading'],
  ['more rows could not be had', { rows: 5, page: FIRST, nextPage: TRYING_AGAIN }, 'failed'],
])('%s', (_name, change, expected) => {
  const { end, isNextPageDue } = judgeList({ ...atRest, ...change });
  // Both results are compared as one text: an end of "open" with a page that is due reads "open,
  // next page".
  expect(isNextPageDue ? `${end}, next page` : end).toBe(expected);
});
