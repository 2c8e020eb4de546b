/*
 * Checks the order of aliases and the texts that describe an assignment, including ids whose alias
 * no longer exists.
 */
import { expect, test } from 'vitest';
import { createAlias as alias } from '../testing/aliasRecord';
import type { SignatureRecord } from '../types';
import { describeAssignment, describeUse, getTakenAliasIds, sortAliases } from './aliasAssignment';

/**
 * The cast allows records with three fields, which are all that the tested functions read.
 */
const sign = (id: string, aliases: string[], isDefault = false) =>
  ({ id, aliases, isDefault }) as SignatureRecord;

test('the main address comes first, then receiving ones, with short ones first in each group', () => {
  const short = { addressType: 'short-alias' } as const;
  const aliases = [
    alias('off', { active: false }),
    alias('news'),
    alias('s', short),
    alias('x', { ...short, active: false }),
    alias('ann', { main: true, active: false }),
    alias('work'),
  ];
  // The ranks are ann 3, s 4, news and work 5, x 6, off 7. Equal ranks keep their order because
  // the sort is stable, so news stays before work.
  expect(aliases.sort(sortAliases).map(({ id }) => id)).toEqual(['ann', 's', 'news', 'work', 'x', 'off']);
});

test('the texts that name the addresses of a signature', () => {
  const aliases = [alias('a'), alias('b')];
  expect([[], ['b'], ['gone'], ['a', 'b']].map((ids) => describeAssignment(ids, aliases))).toEqual([
    'No alias assigned',
    'b@vorlix.example',
    '1 alias assigned',
    '2 aliases assigned',
  ]);
  // An unknown id shows as itself here, whereas `describeAssignment` gives a count for it.
  expect(
    [sign('1', ['a'], true), sign('2', ['b', 'gone']), sign('3', [])].map((s) => describeUse(s, aliases)),
  ).toEqual(['Default', 'b@vorlix.example, gone', '']);
  // Signature 1 is the edited one, so its own alias `a` stays free.
  expect([...getTakenAliasIds([sign('1', ['a']), sign('2', ['b'])], '1')]).toEqual(['b']);
});
