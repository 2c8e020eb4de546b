/*
 * Pins down which differences between two forms of one letter change its mark and which don't. One
 * fixture has the shape of an outgoing letter, the other that of a stored message; the first test
 * expects equal marks from both and from the composer data built out of the second. The table then
 * alters one detail of the stored form at a time and compares the result with the outgoing letter.
 */
import { expect, test } from 'vitest';
import type { FullMessage } from '@/mail/records';
import type { ComposerData } from '@/mail/routeParams';
import { getMarkOfDraft, getMarkOfLetter, getMarkOfMessage, isSameMark } from './letterMark';

/**
 * Three bytes give four base64 characters without padding, so the decoded size is 4 / 4 * 3 = 3,
 * the `size` that the stored attachment states.
 */
const SEA = btoa('sea');
const HTML =
  '<p>At <b>noon</b>? See <a href="https://Menu.example/a%20b/">the menu</a>, https://fox.example</p>' +
  '<img src="cid:sea"><img src="https://fox.example/logo.png?a=1&b=2">';

/**
 * The seconds are dropped when the mark is made: 00:00:59.123Z and 01:00+01:00 fall in the same
 * minute. The empty `cc` and `bcc` count like the absent ones of the stored form.
 */
const saved = {
  from: { name: 'Alice', address: 'Alice@x.example' },
  to: [{ name: 'Bob', address: 'bob@x.example' }],
  cc: [],
  bcc: [],
  subject: 'Lunch ',
  html: HTML,
  attachments: [{ filename: 'sea.png', cid: 'sea', content: { text: SEA } }],
  encryptionType: 'password',
  hint: 'A flower',
  expiredAt: '2100-01-01T00:00:59.123Z',
};

/** The same letter as another service might return it. */
const returned: FullMessage = {
  id: 7,
  mailbox: 'drafts',
  isDraft: true,
  idate: '',
  date: '',
  intro: '',
  from: { name: '', address: 'alice@x.example' },
  to: [{ name: '', address: 'bob@x.example' }],
  subject: 'Lunch',
  html: [
    '<div><p>At <strong>noon</strong>?\nSee <a target="_blank" href="http://menu.example/a b">the menu</a>, ',
    '<a href="https://fox.example/">https://fox.example</a></p>',
    '<img src="attachment:file_1" alt=""><img alt="" src="https://fox.example/logo.png?a=1&amp;b=2"></div>',
  ],
  attachments: [{ id: 'file_1', filename: 'sea.png', size: 3, contentType: 'image/png' }],
  encryptionType: 'password',
  encryptedContent: { key: '', hint: 'A flower', expiredAt: '2100-01-01T01:00:00+01:00' },
};

test('a letter keeps its mark when the service writes its markup, addresses and times in its own way', () => {
  const mark = getMarkOfLetter(saved as never);
  expect(getMarkOfMessage(returned)).toBe(mark);
  // Composer data names the same facts differently: `body`, `originalEncryptionType` and
  // `expiration` must reach the mark as markup, encryption type and expiry.
  const opened: ComposerData = {
    from: returned.from,
    to: returned.to,
    subject: 'Lunch',
    body: (returned.html as string[]).join(''),
    attachments: [{ id: 'file_1', name: 'sea.png', size: 3, mimeType: 'image/png' }],
    originalEncryptionType: 'password',
    hint: 'A flower',
    expiration: saved.expiredAt,
  };
  expect(getMarkOfDraft(opened)).toBe(mark);
});

const html = (change: (text: string) => string) => ({ html: change((returned.html as string[]).join('')) });

// Each change must leave text, recipients and files alone, or the first hash would differ and the
// last assertion would fail. That is why the picture is removed from the markup while its
// attachment stays.
test.each<[what: string, change: Partial<FullMessage>]>([
  ['a pasted picture', html((text) => `${text}<img src="data:image/png;base64,AAAA">`)],
  ['one of the pictures', html((text) => text.replace('<img src="attachment:file_1" alt="">', ''))],
  ['the address of a picture', html((text) => text.replace('logo', 'photo'))],
  ['the target of a link', html((text) => text.replace('menu.example', 'wolf.example'))],
  ['no encryption', { encryptionType: undefined, encryptedContent: undefined }],
  ['another encryption', { encryptionType: 'v2v' }],
  ['another hint', { encryptedContent: { ...returned.encryptedContent!, hint: 'A tree' } }],
  ['a later expiration', { encryptedContent: { ...returned.encryptedContent!, expiredAt: '2100-01-02' } }],
  ['another sender', { from: { name: 'Alice', address: 'sales@x.example' } }],
])(
  'a letter with %s has another mark, except for one that an earlier version has stored',
  (_what, change) => {
    const mark = getMarkOfLetter(saved as never);
    const other = getMarkOfMessage({ ...returned, ...change });
    // Both marks have a dot, so only full equality counts here.
    expect(isSameMark(mark, other)).toBe(false);
    // The mark that an earlier version gave this letter.
    const former = 'e8c1f5d31f97a7a52a4b0f4b3961576abdc4fb5df27f0df882986d1909fb7641';
    // Without a dot in one mark, only the first hashes are compared. Any change to what goes into
    // that hash breaks this constant, and with it the match with stored marks.
    expect([mark, other].map((known) => isSameMark(former, known))).toEqual([true, true]);
  },
);
