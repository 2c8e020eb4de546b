/*
 * Runs createCodeAutofill against a plain object that serves as both clipboard and code field and
 * records the codes entered.
 */
import { expect, test } from 'vitest';
import { createCodeAutofill } from './codeAutofill';

function codeField() {
  const field = { value: '', entered: [] as string[], clipboard: '' };
  const autofill = createCodeAutofill(
    async () => {
      // Makes the read fail, which must count as an empty clipboard.
      if (field.clipboard === 'locked') throw new Error('refused');
      return field.clipboard;
    },
    {
      getValue: () => field.value,
      enter: (code) => {
        field.value = code;
        field.entered.push(code);
      },
    },
  );
  return { field, autofill };
}

test.each([
  ['Code: 123-456', ['123456']],
  ['1234567', []],
  ['12345', []],
  ['locked', []],
])('a clipboard with "%s" enters %j', async (clipboard, entered) => {
  const { field, autofill } = codeField();
  field.clipboard = clipboard;
  await autofill.attempt(6);
  expect(field.entered).toEqual(entered);
});

test('leaves the code alone that was there before, and takes a new one once', async () => {
  const { field, autofill } = codeField();
  field.clipboard = '111111';
  // Not awaited here: attempt itself waits for this read before it compares codes.
  autofill.skipPresentCode(6);
  await autofill.attempt(6);
  expect(field.entered).toEqual([]);

  field.clipboard = '222222';
  // Both calls see an empty field, but only one enters the code. After the field is emptied, the
  // third stops because the code equals the last one taken.
  await Promise.all([autofill.attempt(6), autofill.attempt(6)]);
  field.value = '';
  await autofill.attempt(6);
  expect(field.entered).toEqual(['222222']);
});

test('never replaces a code that was typed while the clipboard was read', async () => {
  const { field, autofill } = codeField();
  field.clipboard = '222222';
  const attempt = autofill.attempt(6);
  // Set after attempt has found the field empty and before its read ends, so only its second look
  // at the value can notice this code.
  field.value = '333333';
  await attempt;
  expect(field.entered).toEqual([]);
});
