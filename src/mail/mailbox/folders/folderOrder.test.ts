/*
 * Checks how a wished order of ids is applied to folders that may have changed since.
 */
import { expect, test } from 'vitest';
import type { MailboxRecord } from '@/mail/folders/types';
import { putInOrder } from './folderOrder';

const folders = ['a', 'b', 'c'].map((id) => ({ id }) as MailboxRecord);

// The unknown x is dropped, and b, missing from the ids, goes last.
test.each([
  ['as dragged', ['c', 'a', 'b'], ['c', 'a', 'b']],
  ['without one that has gone meanwhile', ['c', 'x', 'b', 'a'], ['c', 'b', 'a']],
  ['with one that has come meanwhile at the end', ['c', 'a'], ['c', 'a', 'b']],
])('folders stand %s', (_name, ids, order) =>
  expect(putInOrder(folders, ids).map(({ id }) => id)).toEqual(order),
);
