/*
 * Tests the encrypted letter records on a store in memory. The `Map` behind that store is created
 * by the test, which can therefore look at the sealed text directly or plant an entry that can't
 * be opened. The cases cover what a record leaves out, which letters count as unsaved, and how
 * files are listed.
 */
import { expect, test, vi } from 'vitest';
import { decryptAES256CBC } from '@/accounts/keys';
import { createComposerForm } from '@/mail/composer/composerForm';
import { createMemoryRecords } from '@/platform/memoryStore';
import { beginLetter } from '../letter';
import type { ComposerForm } from '../types';
import { createLetterRecords, getLetterKey } from './letterRecords';

const sender = { id: '', name: 'Alice', address: 'alice@vorlix.example' };
const write = (id: string, account: string, change: Partial<ComposerForm>) =>
  beginLetter({ id, account, folders: {}, form: { ...createComposerForm(sender), ...change } });
/**
 * The address of the file serves as its id, too. `content` stands for the bytes that must not
 * reach the record.
 */
const attach = (uri: string) => ({
  attachments: [{ id: uri, filename: 'boat.jpg', size: 4, type: 'image/jpeg', uri, content: 'UGl4ZWxz' }],
});

test('the device keeps a letter without its passwords and without the bytes of its files', async () => {
  const values = new Map<string, string>();
  const { encryption } = createComposerForm(sender);
  await createLetterRecords(createMemoryRecords(values)).write(
    write('l', 'alice', {
      ...attach('file:///boat'),
      html: '<p>The key lies under the mat.</p>',
      encryption: {
        ...encryption,
        encryptionType: 'Encrypt by password',
        v2vPassword: 'Sunflower 7',
        passwordSettings: { password: 'Sunflower 7', hint: 'A flower', expiration: '' },
      },
    }),
  );
  const [sealed = ''] = values.values();
  // The sealed text is checked first, then the decrypted one: encryption alone would hide a
  // password that was wrongly kept in the record.
  expect(sealed).not.toContain('mat');
  const record = decryptAES256CBC(sealed, getLetterKey('alice'));
  expect(record).toContain('under the mat');
  // Only the password inside `passwordSettings` is blanked, so the hint beside it survives.
  expect(record).toContain('A flower');
  expect(record).not.toMatch(/Sunflower|UGl4ZWxz/);
});

test('only what the service lacks counts as unsaved', async () => {
  const records = createLetterRecords(createMemoryRecords(new Map()));
  const letter = write('1', 'alice', { html: '<p>Dear</p>' });
  const counts: number[] = [];
  // The id stays the same, so each write replaces the record before it, and the count is about one
  // letter in four places. Nothing of it is stored at the service, so it counts while it is
  // `closed`.
  for (const at of ['closed', 'sent', 'discarded', 'done'] as const) {
    await records.write({ ...letter, place: { at } });
    counts.push(await records.count('alice'));
  }
  expect(counts).toEqual([1, 0, 0, 0]);
});

test('the files of all letters are listed, or none while one letter can’t be read', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const values = new Map<string, string>();
  const records = createLetterRecords(createMemoryRecords(values));
  await records.write(write('1', 'alice', attach('file:///boat')));
  await records.write(write('2', 'bob', attach('file:///tree')));
  expect(await records.listFiles()).toEqual(['file:///boat', 'file:///tree']);
  expect(await records.listFiles('bob')).toEqual(['file:///tree']);
  // This goes past `write`, straight into the map. The key still has the form of account and id,
  // because `listFiles` takes the account from the part before the last colon.
  values.set('carol:3', 'sealed with a key that is lost');
  // Two of the three letters are still readable, but their files alone would look like a full
  // list, so the answer is null.
  expect(await records.listFiles()).toBeNull();
});
