/*
 * Checks how a composer form becomes the payload of a stored draft, and how the data of a route
 * becomes a reference to the message that is answered. One form and its expected draft serve as
 * the base. The encryption test changes only what matters to it, so any other difference in the
 * result makes it fail.
 */
import { expect, test } from 'vitest';
import type { DraftReference } from '@/mail/records';
import type { ComposerData, ComposerMode } from '@/mail/routeParams';
import type { ComposerForm } from '../types';
import { buildDraftPayload, getRouteReference } from './draftPayload';

/**
 * The password settings are filled in although the encryption is standard, so a payload that
 * copied them regardless would fail the first comparison.
 */
const form: ComposerForm = {
  selectedFrom: { id: '1', name: '', address: 'alice@x.example' },
  to: [],
  cc: [{ address: 'bob@x.example', name: '', valid: false }],
  bcc: [],
  subject: ' Lunch ',
  html: '<p>Yes</p>',
  blockquoteHtml: '<div>Earlier</div>',
  attachments: [],
  encryption: {
    encryptionType: 'Standard encryption',
    v2vPassword: 'secret',
    isSecureModeEnabled: false,
    isLocked: false,
    passwordSettings: { password: 'secret', hint: 'a flower', expiration: 'soon' },
  },
};
/**
 * There is no `to`, because an empty list is left out, while the empty `bcc` stays. Only
 * recipients get their address as a name: the sender's name remains empty.
 */
const draft = {
  from: { address: 'alice@x.example', name: '' },
  cc: [{ address: 'bob@x.example', name: 'bob@x.example' }],
  bcc: [],
  subject: 'Lunch',
  html: '<p>Yes</p><!--vm-quote-start--><div>Earlier</div>',
  attachments: [],
  encryptionType: null,
};

test('a stored draft names its encryption, and never a password', () => {
  // 'x' isn't a number, so the payload names no draft to replace.
  expect(buildDraftPayload({ form, attachments: [], replaceDraftId: 'x' })).toEqual(draft);
  const encryption: ComposerForm['encryption'] = {
    ...form.encryption,
    encryptionType: 'Encrypt by password',
  };
  const locked = buildDraftPayload({ form: { ...form, encryption }, attachments: [], replaceDraftId: '17' });
  expect(locked).toEqual({
    ...draft,
    encryptionType: 'password',
    expiredAt: 'soon',
    hint: 'a flower',
    replaceDraftId: 17,
  });
});

// Rows without a third value expect undefined. The last row has two folders, and the one of the
// answered message wins over 'drafts'.
test.each<[mode: ComposerMode, data: ComposerData, reference?: DraftReference]>([
  ['reply', { replyToId: '42', mailboxId: 'inbox' }, { mailbox: 'inbox', id: 42, action: 'reply' }],
  ['new', { replyToId: '42', mailboxId: 'inbox' }],
  ['reply', { replyToId: '42' }],
  ['reply', { replyToId: 'x', mailboxId: 'inbox' }],
  ['draft', { replyToId: '42', mailboxId: 'drafts' }],
  [
    'draft',
    {
      replyToId: '42',
      mailboxId: 'drafts',
      referenceMailboxId: 'inbox',
      referenceAction: 'forward',
      referenceMsgid: '<m>',
      threadId: 't',
    },
    { mailbox: 'inbox', id: 42, action: 'forward', msgid: '<m>', thread: 't' },
  ],
])('mode %s with %j answers %j', (mode, data, reference) => {
  expect(getRouteReference(mode, data)).toEqual(reference);
});
