/*
 * Checks on which side of the open message the other rows of a thread land and in which sequence,
 * comparing ids alone.
 */
import { expect, test } from 'vitest';
import { sortThreads } from './sortThreads';

const at = (time: string, id: number) => ({ id, idate: `2026-03-05T${time}:00.000Z` });
/**
 * Ids 40 and 70 share the open message's time, 11:00, so comparing them with 50 decides: 40 goes
 * above, 70 below.
 */
const others = [at('10:00', 10), at('12:00', 60), at('11:00', 40), at('11:00', 70)];
const open = { id: 50, date: '2026-03-05T11:00:00.000Z' };

test.each([
  ['newest first', open, 'newest', [40, 10], [60, 70]],
  ['oldest first', open, 'oldest', [10, 40], [70, 60]],
  ['around a message without a date, by id', { id: 50, date: '' }, 'newest', [40, 10], [60, 70]],
  ['as they come while the open message is not known', undefined, 'oldest', [10, 60, 40, 70], []],
] as const)('the others of a thread stand %s', (_case, openMessage, order, previous, next) => {
  const split = sortThreads(others, openMessage, order);
  expect([split.previous.map(({ id }) => id), split.next.map(({ id }) => id)]).toEqual([previous, next]);
});
