/*
 * Pins what validateRecoveryEmail lets through and which of its two errors it gives otherwise.
 */
import { expect, test } from 'vitest';
import { validateRecoveryEmail } from './recoveryEmailValidation';

// The no-break space in the first row is trimmed. The last row has 248 + 6 = 254 units, exactly
// the limit.
test.each([
  ' anna@mail.example\u00a0',
  'anna+mail_box@mail.example',
  '!a!@x.y',
  'a@my-mail.example',
  'a@xn--80ak6aa92e.example',
  'a@1.2',
  '邮件@例子.测试',
  'почта@пример.испытание',
  `${'a'.repeat(248)}@b.com`,
])('%s is accepted', (address) => {
  expect(validateRecoveryEmail(address)).toBeUndefined();
});

// The Hindi domain fails because its vowel signs are marks, not letters. The last row has 131
// characters but 125 × 2 + 6 = 256 units.
test.each([
  '+++@mail.example',
  '.anna@mail.example',
  'anna.@mail.example',
  'an..na@mail.example',
  'anna@mail..example',
  'anna@mail',
  'anna@mail.example.',
  'anna@-mail.example',
  'anna@mail-.example',
  'anna@my_mail.example',
  'anna@हिन्दी.example',
  'an na@mail.example',
  'anna@home@mail.example',
  'anna@mail.example\nx',
  `${'a'.repeat(249)}@b.com`,
  // This character takes two UTF-16 units.
  `${'𝒜'.repeat(125)}@b.com`,
])('%j is not an address', (address) => {
  expect(validateRecoveryEmail(address)).toBe('Wrong email format');
});

test('an empty address is refused', () => {
  expect(validateRecoveryEmail(' \u3000')).toBe('This field cannot be empty');
});
