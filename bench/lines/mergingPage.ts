/*
 * Times the reducer as it merges a page into a long list, against parsing all 5,030 rows from
 * JSON.
 */
import { messageActions, messageReducer } from '@/mail/lists/messageSlice';
import { besideParsing, createRows } from '../besideParsing';
import type { Line } from '../measure';

export const line: Line = {
  title: 'Merging a page of 30 rows into a list of 5,000',
  async measure() {
    const rows = createRows(5030);
    // Taken from the middle, so the list has a gap there and the page can't simply be appended.
    const incoming = rows.slice(2500, 2530);
    const data = { total: 5000, results: rows.filter((row) => !incoming.includes(row)) };
    // No case handles this action, so the reducer returns its initial state.
    const start = messageReducer(undefined, { type: 'start' });
    const list = messageReducer(start, messageActions.setDataForMailbox({ data, mailboxId: 'inbox' }));
    const merge = messageActions.mergeMissingMessages({ incoming, total: 5030, filter: 'all' });
    // A reducer leaves its input as it is, so each run merges into the same list with the gap
    // still open.
    return besideParsing(rows, () => messageReducer(list, merge));
  },
};
