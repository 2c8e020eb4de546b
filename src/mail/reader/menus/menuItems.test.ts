/*
 * Checks which entries the two menus offer, in which order and where the separating lines fall.
 * Each case changes a few fields of one ordinary message, and the resulting menu is flattened to a
 * line of text for comparison. The last test looks into the submenu of folders, which that text
 * leaves out.
 */
import { expect, test } from 'vitest';
import type { MailboxRecord } from '@/mail/folders/types';
import { buildHeaderMenu, buildMessageMenu, type HeaderMenuSubject } from './menuItems';

/**
 * Id, path and name are the same, so an expected move target can be written as a plain folder
 * name.
 */
const folder = (path: string): MailboxRecord => ({ id: path, path, name: path, total: 0, unseen: 0 });
/**
 * The cases pick folders by position: 0 is INBOX, 3 Junk, 4 Trash and 5 Travel. Another order
 * would change what they test.
 */
const folders = ['INBOX', 'Sent Mail', 'Drafts', 'Junk', 'Trash', 'Travel'].map(folder);
const message: HeaderMenuSubject = {
  folder: folders[0],
  isSuspicious: false,
  isSystemMessage: false,
  isStarred: false,
  isSenderBlocked: false,
  hasManyRecipients: false,
  encryptionType: undefined,
  folders,
  hasOtherMessages: false,
  sortOrder: 'newest',
};

/** The menu as text: one word for each entry, and "|" for a separating line. */
const read = (items: ReturnType<typeof buildMessageMenu>) =>
  items.map(({ title, separatorAfter }) => (separatorAfter ? `${title} |` : title)).join(', ');

// The line follows the last entry before the answers. System messages have no answers, so their
// menus end without "|".
test.each<[string, Partial<HeaderMenuSubject>, string]>([
  [
    'of a message',
    {},
    'Trash, Junk, Read aloud, Mark as unread, Star, Block sender, Translate |, Reply, Forward',
  ],
  [
    'of a blocked sender’s message to many in Junk',
    { folder: folders[3], isSenderBlocked: true, isStarred: true, hasManyRecipients: true },
    'Trash, Not Junk, Read aloud, Mark as unread, Remove star, Unblock sender, Translate |, Reply All, Forward',
  ],
  [
    'of mail between users',
    { encryptionType: 'v2v' },
    'Trash, Junk, Read aloud, Mark as unread, Star, Block sender, Translate |, Reply',
  ],
  [
    'of a system message in Trash',
    { isSystemMessage: true, folder: folders[4] },
    'Delete forever, Junk, Mark as unread, Star',
  ],
  [
    'of a system message from a blocked sender',
    { isSystemMessage: true, isSenderBlocked: true },
    'Trash, Junk, Mark as unread, Star, Unblock sender',
  ],
  ['of an impostor’s message', { isSuspicious: true }, 'Junk'],
])('the menu %s', (_case, change, expected) => {
  expect(read(buildMessageMenu({ ...message, ...change }))).toBe(expected);
});

// With only the first three folders nothing is left to move to: INBOX is the message's own, and
// Sent Mail and Drafts are no targets. "Move to" then disappears and its line passes to Junk.
test.each<[string, Partial<HeaderMenuSubject>, string]>([
  [
    'of a message',
    {},
    'Trash, Junk, Move to |, Mark as unread, Star |, Summarize, Translate, Read aloud |, Block sender',
  ],
  [
    'of a thread',
    { hasOtherMessages: true, sortOrder: 'oldest' },
    'Trash, Junk, Move to |, Mark as unread, Star, Newest first',
  ],
  [
    'of a system message from a blocked sender',
    { isSystemMessage: true, isSenderBlocked: true },
    'Trash, Junk, Move to |, Mark as unread, Star',
  ],
  [
    'with nowhere to move to',
    { folders: folders.slice(0, 3) },
    'Trash, Junk |, Mark as unread, Star |, Summarize, Translate, Read aloud |, Block sender',
  ],
  ['of an impostor’s message', { isSuspicious: true }, 'Junk'],
])('the reader’s own menu %s', (_case, change, expected) => {
  expect(read(buildHeaderMenu({ ...message, ...change }))).toBe(expected);
});

test.each([
  [0, ['Junk', 'Trash', 'Travel']],
  [5, ['INBOX', 'Junk', 'Trash']],
])('a message can be moved to every folder that takes mail, except its own (%i)', (own, targets) => {
  const menu = buildHeaderMenu({ ...message, folder: folders[own] });
  const moveTo = menu.find(({ id }) => id === 'moveTo');
  // The targets keep the order of the folder list. Should "Move to" be missing, the left side is
  // undefined and the test fails.
  expect(moveTo?.children?.map(({ id }) => id)).toEqual(targets.map((path) => `move:${path}`));
});
