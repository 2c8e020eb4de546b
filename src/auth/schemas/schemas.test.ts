/*
 * Pins the message that each form gives for sample values, where null means that the field is
 * accepted. `check` runs a case through both `validateField` and `validate`, so the two can't
 * drift apart. Many cases fix the order of rules, since the first failing one supplies the
 * message.
 */
import { describe, expect, test } from 'vitest';
import { LoginValidationSchema, RecoveryValidationSchema, RegisterValidationSchema } from '.';
import { check } from './testing/checkSchema';

/**
 * Eleven times 'abandon' and then 'about' make twelve words that form a valid phrase. The last
 * word matters, as a case below shows by replacing it.
 */
const PHRASE = `${'abandon '.repeat(11)}about`;
/**
 * Written out here, so that a changed constant in the rules fails these tests.
 */
const EMPTY = 'This field cannot be empty';

describe('sign-in', () => {
  // A missing code and an empty one get different messages: the length rule skips a missing value
  // but is the first to refuse ''.
  check(LoginValidationSchema, [
    ['username', { step: 'email', username: '' }, EMPTY],
    ['username', { step: 'password' }, null],
    ['password', { step: 'password', password: '  ' }, EMPTY],
    ['code', { step: 'code' }, EMPTY],
    ['code', { step: 'code', code: '' }, 'Code must be at least 6 characters'],
    ['method', { step: 'method' }, 'Method is required!'],
    ['method', { step: 'email' }, null],
    ['backupCode', { step: 'backup-code', backupCode: '' }, null],
    ['phrases', { step: 'phrase', phrases: '' }, 'The Seed Phrase is invalid. Please try again'],
  ]);

  // `method` is given at the 'email' step because its list of options is checked at every step.
  test('a valid form has no messages', () => {
    expect(LoginValidationSchema.validate({ step: 'email', username: 'alice', method: 'code' })).toEqual({});
  });
});

describe('sign-up', () => {
  const at = (username: string) => ({ step: 'email', username });
  // The name of 100 letters has 102 characters with its spaces and passes, because it is trimmed
  // before it is measured.
  check(RegisterValidationSchema, [
    ['firstName', { step: 'name', firstName: '  ' }, EMPTY],
    ['firstName', { step: 'name', firstName: ` ${'n'.repeat(100)} ` }, null],
    ['firstName', { step: 'name', firstName: 'n'.repeat(101) }, 'Name must be at most 100 characters'],
    ['username', at('a.b.c.d'), 'Sorry, your username must be between 5 and 30 characters long'],
    ['username', at('a.b.c.d.e'), null],
    ['username', at('Alice'), 'Sorry, only letters (a-z),  numbers (0-9), and periods (.)'],
    ['username', at('ali..ce'), 'Sorry, your username cannot contain consecutive periods'],
    ['username', at('alice.'), 'Sorry, your username cannot contain periods as a first and last symbol'],
    ['confirmPassword', { step: 'password', password: 'Abcdefg1' }, EMPTY],
    [
      'confirmPassword',
      { step: 'password', password: 'Abcdefg1', confirmPassword: 'x' },
      'The passwords didn’t match.',
    ],
    ['confirmPassword', { step: 'password', password: 'Abcdefg1 ', confirmPassword: 'Abcdefg1' }, null],
  ]);
});

describe('a new password', () => {
  const at = (password?: string) => ({ step: 'password', password });
  // 'abc1' with four spaces has 8 characters but 4 after trimming. In 'abcd-ef1.' the hyphen and
  // the period aren't among the accepted symbols, so it still counts as weak.
  check(RecoveryValidationSchema, [
    ['password', at(), 'Password is required!'],
    ['password', at(''), 'Password is too short'],
    ['password', at('abc1    '), 'Password is too short'],
    ['password', at('abcdefgh'), 'Please add at least one number'],
    ['password', at('12345678'), 'Please add at least one letter'],
    ['password', at('abcdefg1'), 'Please add at least one special symbol or uppercase.'],
    ['password', at('abcd-ef1.'), 'Please add at least one special symbol or uppercase.'],
    ['password', at('abcdefg1^'), null],
    ['password', at('Abcdefg1'), null],
  ]);
});

describe('a seed phrase', () => {
  const invalid = 'The Seed Phrase is invalid. Please try again';
  // The last case has no step, so `atStep` returns no rules and any text passes.
  check(RecoveryValidationSchema, [
    ['phrases', { step: 'phrase', phrases: ` ${PHRASE}\n` }, null],
    ['phrases', { step: 'phrase', phrases: PHRASE.replace('about', 'abandon') }, invalid],
    ['phrases', { step: 'phrase' }, invalid],
    ['phrases', { phrases: 'no step, no rules' }, null],
  ]);
});
