/*
 * Checks that unreadable stored history gives an empty list, that adding and removing ignore case,
 * and that only some departures delete the history. The last test depends on its order: the
 * listener is registered before anything is announced.
 */
import { expect, test } from 'vitest';
import { announceDeparture } from '@/accounts/accountDeparture';
import {
  addSearchHistoryItem,
  forgetSearchesWithLastAccount,
  parseSearchHistory,
  readSearchHistory,
  removeSearchHistoryItem,
  writeSearchHistory,
} from './searchHistory';

/**
 * As long as MAX_SEARCH_HISTORY_ITEMS allows, so one more text must push one out.
 */
const ten = Array.from({ length: 10 }, (_, index) => `search ${index}`);

test.each([
  [undefined, []],
  ['', []],
  ['not json', []],
  ['{"a":1}', []],
  ['[3,"a","A","  "]', ['a']],
  ['[" tea ","coffee"]', ['tea', 'coffee']],
  [JSON.stringify([...ten, 'one more']), ten],
])('%j reads as %j', (stored, history) => expect(parseSearchHistory(stored)).toEqual(history));

test('a text that is searched again moves up with its new capitals, and the oldest text is dropped', () => {
  expect(addSearchHistoryItem(['tea', 'invoice'], ' INVOICE ')).toEqual(['INVOICE', 'tea']);
  expect(addSearchHistoryItem(ten, 'new')).toEqual(['new', ...ten.slice(0, 9)]);
  // toBe and not toEqual: blank text must return the same array, because useSearchHistory compares
  // by identity to skip a write.
  expect(addSearchHistoryItem(ten, '  ')).toBe(ten);
  expect(removeSearchHistoryItem(['Tea', 'invoice'], 'tea')).toEqual(['invoice']);
});

test('the history goes with the last account of the device', () => {
  forgetSearchesWithLastAccount();
  writeSearchHistory(['tea']);
  announceDeparture('active');
  announceDeparture('inactive');
  expect(readSearchHistory()).toEqual(['tea']);
  announceDeparture('last');
  expect(readSearchHistory()).toEqual([]);
});
