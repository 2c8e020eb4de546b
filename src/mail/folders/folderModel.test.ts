/*
 * Checks how a folder's name and path decide its role, its name on screen and its icon, and which
 * names a user may still give to a folder. Roles come from aliases, so several folders can claim
 * one; `formatMailboxes` settles that by marking all but one as the user's own.
 */
import { expect, test } from 'vitest';
import { folderMenuFields } from './folderIcons';
import {
  findMailboxByType,
  formatMailboxes,
  getFolderDisplayName,
  getMailboxName,
  resolveMailboxType,
} from './folderModel';
import { FOLDER_NAME_ERRORS, isDuplicateFolderApiError, validateFolderName } from './folderNames';

const folder = (id: string, name: string, path = name) => ({ id, name, path, total: 0, unseen: 0 });

// The whole trimmed, lower-case name must be an alias; containing one isn't enough. Names without
// a role come back untouched, spaces included.
test.each([
  [' SPAM ', 'Junk'],
  ['Spam folder', 'Spam folder'],
  ['sent mail', 'Sent'],
  [' Bills ', ' Bills '],
  ['', ''],
  [undefined, undefined],
])('the folder %j is shown as %j', (name, shown) => {
  expect(getFolderDisplayName(name)).toBe(shown);
});

// The path wins over the name. A blank path counts as none, so the name decides.
test.each([
  [folder('a', 'Inbox', 'Archive'), 'custom'],
  [folder('a', 'Sent Mail', '  '), 'sent'],
  [folder('a', 'Whatever', 'INBOX'), 'inbox'],
  [undefined, 'custom'],
])('the role of %j is %s', (mailbox, type) => {
  expect(resolveMailboxType(mailbox)).toBe(type);
});

test('a folder brings its icon into a menu by its name', () => {
  expect(folderMenuFields(' Sent Mail ')).toEqual({ sfSymbol: 'paperplane', androidIconKey: 'folder-sent' });
  expect(folderMenuFields('Archive').androidIconKey).toBe('folder-custom');
});

test.each([
  ['Sent', 'Sent Mail', 'sent'],
  ['Spam', 'Junk', 'junk'],
] as const)('a folder of one’s own called "%s" is no place of the service’s', (own, service, type) => {
  // Both orders, because the service's folder must win wherever it is listed.
  for (const folders of [
    [folder('own', own), folder('service', service)],
    [folder('service', service), folder('own', own)],
  ]) {
    const formatted = formatMailboxes(folders);
    expect(findMailboxByType(formatted, type)?.id).toBe('service');
    const found = formatted.find(({ id }) => id === 'own')!;
    expect([resolveMailboxType(found), getMailboxName(found)]).toEqual(['custom', own]);
  }
  // With no rival, the same folder keeps the role that its alias gives it.
  expect(resolveMailboxType(formatMailboxes([folder('only', own)])[0])).toBe(type);
});

// "INBOX" and "inbox" both match the service's name, so the order decides: b gets the role. The
// record of "Bills" needs no change and stays the same object.
test('folders get their names, and the first of a kind counts as the system folder', () => {
  const folders = [folder('a', 'Bills'), folder('b', 'INBOX'), folder('c', 'inbox')];
  const formatted = formatMailboxes(folders);
  expect(formatted[0]).toBe(folders[0]);
  expect(formatted[1]).toEqual(folder('b', 'Inbox'));
  expect(findMailboxByType(formatted, 'inbox')?.id).toBe('b');
  expect(findMailboxByType(undefined, 'inbox')).toBeUndefined();
});

// Length is measured untrimmed: sixteen letters and a space make 17, over the limit of 16. "Spam"
// is free beside Junk because it is an alias, not a service name, while "Sent mail" is taken by
// the folder shown as "Sent".
test.each([
  ['   ', undefined, FOLDER_NAME_ERRORS.empty],
  ['abcdefghijklmnop ', undefined, FOLDER_NAME_ERRORS.tooLong],
  ['inbox', undefined, FOLDER_NAME_ERRORS.duplicate],
  ['Spam', undefined, null],
  [' bills', undefined, FOLDER_NAME_ERRORS.duplicate],
  ['sent', undefined, FOLDER_NAME_ERRORS.duplicate],
  ['Sent mail', undefined, FOLDER_NAME_ERRORS.duplicate],
  ['INBOX', 'a', null],
])('the name %j while renaming %s: %s', (folderName, excludeMailboxId, error) => {
  const mailboxes = [folder('a', 'Inbox'), folder('b', 'Junk'), folder('c', 'Sent'), folder('d', 'Bills')];
  expect(validateFolderName({ excludeMailboxId, folderName, mailboxes })).toBe(error);
});

// Matching is case-sensitive, so "Duplicate" with a capital doesn't count.
test.each([
  [{ data: { message: 'Mailbox already exists' } }, true],
  [{ data: { message: 'Duplicate name' } }, false],
  [{ data: { message: 7 } }, false],
  [{ status: 500 }, false],
  [null, false],
])('the failure %j means a taken name: %s', (error, isDuplicate) => {
  expect(isDuplicateFolderApiError(error)).toBe(isDuplicate);
});
