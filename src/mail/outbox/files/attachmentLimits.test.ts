/*
 * Runs batches of files through the check and compares which are accepted, how many are refused
 * and which reason is reported.
 */
import { expect, test } from 'vitest';
import { ATTACHMENT_ERRORS, validateAttachmentBatch } from './attachmentLimits';

const MB = 1024 * 1024;
const { passwordEncryption, tooMany, unsupported, tooLarge } = ATTACHMENT_ERRORS;

/**
 * A name without a size counts as one byte.
 */
const file = (name: string) => {
  const [filename = '', size = '1'] = name.split('|');
  return { filename, size: Number(size) };
};
/**
 * Exactly the limit, which still passes. One byte more, or one more file of a byte, is too large.
 */
const full = 25 * MB;

/** Files as "name|bytes". */
test.each<[present: string[], added: string[], accepted: string[], error?: string]>([
  [[], ['a.txt', 'b.PDF'], ['a.txt', 'b.PDF']],
  [[], [`a.zip|${full}`], ['a.zip']],
  [['a.txt|1'], [`a.zip|${full}`], [], tooLarge],
  [Array(9).fill('a.txt'), ['b.txt', 'c.txt', 'd.txt'], ['b.txt'], tooMany],
  [Array(10).fill('a.txt'), ['b.exe'], [], tooMany],
  [[], ['README', '.txt', 'photo.heic'], [], unsupported],
  [[], ['a.exe', `b.mp4|${full + 1}`, 'c.txt'], ['c.txt'], unsupported],
  [[], [`b.mp4|${full + 1}`, 'a.exe', 'c.txt'], ['c.txt'], tooLarge],
])('to %j, %j adds %j', (present, added, accepted, error) => {
  // With nine files present, b.txt takes the tenth place, and c.txt and d.txt are refused.
  const result = validateAttachmentBatch(added.map(file), present.map(file), { isPasswordEncrypted: false });
  expect(result.accepted.map(({ filename }) => filename)).toEqual(accepted);
  expect([result.error, result.rejectedCount]).toEqual([error, added.length - accepted.length]);
});

test('mail with a password takes no files at all', () => {
  const add = (files: string[]) =>
    validateAttachmentBatch(files.map(file), [], { isPasswordEncrypted: true });
  // The password is checked first, so b.exe doesn't change the reason.
  expect(add(['a.txt', 'b.exe'])).toEqual({ accepted: [], error: passwordEncryption, rejectedCount: 2 });
  expect(add([])).toEqual({ accepted: [], rejectedCount: 0 });
});
