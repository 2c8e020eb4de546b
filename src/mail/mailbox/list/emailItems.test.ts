/*
 * Checks which item objects survive when the same messages are built again, since a kept object is
 * what spares a row its redraw. The tests mostly build twice and compare by identity. The caches
 * live in the module and outlast a single test, so each test makes its own records and its own
 * first build.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { MessageRow } from '@/mail/records';
import { buildEmailItems } from './emailItems';

const row = (id: number, more: Partial<MessageRow> = {}): MessageRow => ({
  id,
  mailbox: 'inbox',
  idate: '2030-05-04T08:00:00.000Z',
  date: '2030-05-04T08:00:00.000Z',
  from: { name: 'Dana Fox', address: 'dana@fox.example' },
  subject: `Letter ${id}`,
  intro: 'Hello',
  ...more,
});

/**
 * Passes no day, so the builder asks the clock, which the test about yesterday's mail sets.
 */
const build = (messages: MessageRow[], userAddress = 'alice@vorlix.example') =>
  buildEmailItems({ aliases: [], messages, userAddress });

afterEach(() => void vi.useRealTimers());

test('only what looks different becomes another item', () => {
  const rows = [row(1), row(2), row(3), row(4)];
  const before = build(rows);
  // The first two are new records and can only be matched by signature; a later `idate` isn't part
  // of what is drawn, a flag is. The last two are the same records.
  const after = build([
    { ...rows[0]!, idate: '2030-05-05T08:00:00.000Z' },
    { ...rows[1]!, flagged: true },
    ...rows.slice(2),
  ]);
  expect(after.map((item, index) => item === before[index])).toEqual([true, false, true, true]);
});

test('a list longer than the cache of rendered texts keeps its items too', () => {
  const rows = Array.from({ length: 5000 }, (_, index) => row(index + 1));
  const before = build(rows);
  // The 5000 signatures exceed the limit of 2000, so this build begins by clearing them. The 4999
  // unchanged records are still found by identity, and only the copied one is built anew.
  const after = build([...rows.slice(0, 4999), { ...rows[4999]!, seen: true }]);
  expect(after.filter((item, index) => item !== before[index])).toHaveLength(1);
});

test('a message that is listed twice has one row, and one without an id has none', () => {
  // The seen copy shares its key with the first and is dropped, and id 0 gives no item. The same
  // id in another mailbox is a row of its own, which makes two.
  expect(build([row(1), { ...row(1), seen: true }, row(0), row(1, { mailbox: 'sent' })])).toHaveLength(2);
});

test('yesterday’s mail shows its date on the next day', () => {
  vi.useFakeTimers({ now: new Date(2030, 4, 4, 23, 59) });
  // Made from local time, so that 09:05 is expected in any time zone. Month 4 is May.
  const rows = [row(1, { date: new Date(2030, 4, 4, 9, 5).toISOString() })];
  expect(build(rows)[0]?.displayTime).toBe('09:05');
  vi.setSystemTime(new Date(2030, 4, 5, 0, 1));
  // The record is the same, but the new day empties the caches, so its text is made again.
  expect(build(rows)[0]?.displayTime).toBe('4 May');
});

test('when another address of the user becomes known, only the rows that name it change', () => {
  const rows = [row(1), row(2, { from: { name: 'Sales', address: 'sales@vorlix.example' } })];
  const before = build(rows);
  const aliases = [{ address: 'sales@vorlix.example' }];
  const after = buildEmailItems({ aliases, messages: rows, userAddress: 'alice@vorlix.example' });
  // The new alias also starts fresh caches. The first row is rebuilt, found to look like its
  // former item, and the former object is returned.
  expect(after[0]).toBe(before[0]);
  expect(after[1]).toMatchObject({ senderSummary: 'me' });
});
