/*
 * Checks the schema field by field: each row gives a field, the form's values and the expected
 * message, or null if the field passes.
 */
import { describe } from 'vitest';
import { check } from '@/auth/schemas/testing/checkSchema';
import { AliasCreateSchema } from './aliasCreateSchema';

describe('a new address', () => {
  const at = (username?: string) => ({ step: 'name', username });
  // "a.b." is too short and also ends with a period; the length is reported because its rule comes
  // first.
  check(AliasCreateSchema, [
    ['username', at(), 'Email is required!'],
    ['username', at('a.b.'), 'Username must be at least 5 characters'],
    ['username', at('a.b.c'), null],
    ['username', at('a'.repeat(31)), 'Sorry, your username must be between 5 and 30 characters long'],
    ['name', { step: 'short', name: '' }, 'Name is required!'],
    ['shortAddress', { step: 'short', shortAddress: '12' }, 'Must contain at least one letter'],
    [
      'shortAddress',
      { step: 'short', shortAddress: 'A' },
      'Only letters (a-z), numbers (0-9), and periods (.)',
    ],
    ['hmmLabel', { step: 'hmm', hmmLabel: 'l'.repeat(101) }, 'Label must be at most 100 characters'],
  ]);
  // With isEnterprise in the context a single letter is enough, where the personal rules want five
  // characters.
  describe('of a member', () => {
    check(
      AliasCreateSchema,
      [
        ['username', at(), 'Email is required!'],
        ['username', at('7'), 'A one-character address must be a letter'],
        ['username', at('a'), null],
      ],
      { isEnterprise: true },
    );
  });
});
