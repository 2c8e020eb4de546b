/*
 * Tests the steps between a tap on a row and the opened message or draft. The gate, the reader
 * parameters and the draft conversion are checked as plain functions, while marking as read and
 * the sender's password run against a test store. The password tests also talk to a local service,
 * whose answers are replaced by rules where a failure or special content is needed. Unlocking
 * user-to-user mail is played as a sequence of calls, and the resulting diary is compared with the
 * expected order.
 */
import { cbc } from '@noble/ciphers/aes.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import { afterAll, beforeEach, describe, expect, test, vi } from 'vitest';

/**
 * Hoisted so that the service runs before the static imports below are evaluated. The helper is
 * imported dynamically because those imports are not ready at that point.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { switchActiveAccount } from '@/accounts/resets';
import { createTestStore } from '@/api/testing/createTestStore';
import { messageApi } from '@/mail/lists/messageApi';
import { buildDraftComposerData } from '@/mail/outbox/opening/draftComposerData';
import { proveSenderPassword } from '@/mail/sealed/senderPassword';
import { createV2VUnlock } from '@/mail/sealed/v2vUnlock';
import { runWhenIdle } from '@/platform/idle';
import type { EmailListItem } from '../rows/emailListItem';
import { markWhenIdle } from './markWhenIdle';
import { getMessageGate, getReaderParams } from './messageGate';

afterAll(() => service.close());

const past = '2020-01-01T00:00:00Z';
const future = '2999-01-01T00:00:00Z';

// Expiry is tested before the encryption type, so a past date wins over "password". The date
// "soon" cannot be parsed and does not count as expired. With `encrypted: false` the type alone
// raises no gate.
test.each<[Partial<EmailListItem>, string]>([
  [{}, 'none'],
  [{ encrypted: true, encryptionType: 'v2v' }, 'v2v'],
  [{ encrypted: true, encryptionType: 'password', encryptedContent: { expiredAt: future } }, 'password'],
  [{ encrypted: true, encryptionType: 'password', encryptedContent: { expiredAt: 'soon' } }, 'password'],
  [{ encrypted: true, encryptionType: 'password', encryptedContent: { expiredAt: past } }, 'expired'],
  [{ encrypted: false, encryptionType: 'password' }, 'none'],
])('%o is gated by: %s', (item, gate) => expect(getMessageGate(item as EmailListItem)).toBe(gate));

// A size of 1 fails the `threadSize > 1` test, so `isThread` is absent and reads as undefined. A
// size of 3 adds both `threadId` and `isThread`.
test.each([
  [1, undefined],
  [3, true],
])('of a thread of %i the whole thread opens: %s', (threadSize, isThread) => {
  const item = { id: '7', mailboxId: 'inbox', threadId: 't', threadSize } as EmailListItem;
  expect(getReaderParams(item).isThread).toBe(isThread);
});

test.each([
  ['before the account changes', false],
  ['when the application is idle', true],
])('an opened message is marked once in its own account: %s', async (_case, isIdleFirst) => {
  const { dispatch, getState } = createTestStore();
  // The session registered last is the active one, so the test begins as u_alice.
  for (const userId of ['u_bob', 'u_alice']) dispatch(userActions.registerAuthSession({ userId }));
  // Holds the active user at the moment of each mark, which shows both how often it ran and in
  // whose name.
  const marked: (string | null)[] = [];
  markWhenIdle(() => marked.push(getState().user.activeUserId));
  // In this case the idle callback gets its turn before the switch. In the other case the switch
  // itself has to trigger the mark.
  if (isIdleFirst) await expect.poll(() => marked).toHaveLength(1);
  switchActiveAccount(dispatch, 'u_bob');
  // Waits for another idle period, so that a callback left over after the switch would still run
  // and add a second entry, u_bob.
  await new Promise<void>((resolve) => void runWhenIdle(resolve));
  expect(marked).toEqual(['u_alice']);
});

describe('the sender’s password', () => {
  const store = createTestStore();
  let contentKey: string;
  beforeEach(async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    await service.reset();
    // The store is shared by the tests of this group, so the session is registered again after
    // each reset and the list is fetched with `forceRefetch` instead of being taken from the
    // cache.
    store.dispatch(userActions.registerAuthSession({ userId: 'u_alice', accessToken: 'legacy-u_alice' }));
    const { data } = await store.dispatch(
      messageApi.endpoints.getMessages.initiate({ mailbox: 'alice-inbox' }, { forceRefetch: true }),
    );
    // Message 91 has to be in the inbox and carry a content key. Otherwise the setup fails here,
    // before a test runs.
    contentKey = data!.results.find(({ id }) => id === 91)!.encryptedContent!.key!;
  });

  // The comparison respects case, so a small "s" is enough to fail. Two blanks count as no
  // password and get their own message.
  test.each([
    ['Sunflower 7', 'right'],
    ['sunflower 7', 'The password is incorrect. Please try again.'],
    ['  ', 'Password is required'],
  ])('"%s" is %s', async (password, outcome) => {
    const proof = store.dispatch(proveSenderPassword(contentKey, password));
    await expect(
      proof.then(
        () => 'right',
        ({ message }) => message,
      ),
    ).resolves.toBe(outcome);
  });

  // A server error or a dropped connection asks the user to try later. A 410 or an answer without
  // content reports that the content could not be had. None of them may call the password
  // incorrect, since it was not put to the test.
  test.each([
    [{ status: 500 }, 'Error occurred. Please try again later.'],
    [{ drop: true }, 'Error occurred. Please try again later.'],
    [{ status: 410 }, 'Error getting encrypted content'],
    [{ status: 200, body: {} }, 'Error getting encrypted content'],
  ])('stays unknown after an answer like %o', async (answer, text) => {
    await service.dev('POST', '/rules', { path: 'encrypted-content', ...answer });
    await expect(store.dispatch(proveSenderPassword(contentKey, 'Sunflower 7'))).rejects.toThrow(text);
  });

  // Makes the service answer with the given bytes, encrypted under the right password. The format
  // is the IV in hex, a colon, then the ciphertext in hex.
  const answerWith = (bytes: Uint8Array) => {
    const iv = new Uint8Array(16);
    // "Sunflower 7" has 11 characters, so 21 spaces fill it up to the 32 bytes of an AES-256 key.
    const key = utf8ToBytes('Sunflower 7'.padEnd(32));
    const content = `${bytesToHex(iv)}:${bytesToHex(cbc(key, iv).encrypt(bytes))}`;
    return service.dev('POST', '/rules', { path: 'encrypted-content', status: 200, body: { content } });
  };

  test('is wrong if the decrypted content is no text', async () => {
    // 0x7b is an opening brace, but 0xff and 0xfe cannot occur in UTF-8. Decryption succeeds here
    // and only the decoding of the text can fail.
    await answerWith(new Uint8Array([0x7b, 0xff, 0xfe, 0x80]));
    await expect(store.dispatch(proveSenderPassword(contentKey, 'Sunflower 7'))).rejects.toThrow('incorrect');
  });

  test('is right even if the text contains a replacement character', async () => {
    // U+FFFD is encoded here as valid UTF-8. Looking for that character in the decoded text would
    // wrongly reject this password, so invalid bytes must be told apart from it.
    await answerWith(utf8ToBytes(JSON.stringify({ text: 'caf\ufffd' })));
    await expect(store.dispatch(proveSenderPassword(contentKey, 'Sunflower 7'))).resolves.toBeUndefined();
  });

  test('is never right without content', async () => {
    await expect(store.dispatch(proveSenderPassword(undefined, 'x'))).rejects.toThrow('Error getting');
  });
});

describe('a stored draft', () => {
  const address = (name: string) => ({ name, address: 'a@example.com' });
  // Has both `html` and `text`. The first test expects the HTML parts joined in order and the text
  // ignored.
  const draft = { from: address('Ann'), html: ['<p>1</p>', '<p>2</p>'], text: 'x', subject: 'S' } as never;

  test('goes on where it was left', () => {
    expect(buildDraftComposerData(draft, 'drafts', '301')).toEqual({
      replaceDraftId: '301',
      mailboxId: 'drafts',
      from: { name: 'Ann', address: 'a@example.com' },
      originalEncryptionType: null,
      to: [],
      cc: [],
      bcc: [],
      subject: 'S',
      body: '<p>1</p><p>2</p>',
      attachments: [],
    });
  });

  // Without `html` the body falls back to the text. An empty name is replaced by the address, the
  // numeric reference id 7 becomes the string "7", and an empty content type becomes
  // `application/octet-stream`.
  test('keeps its recipients, its encryption, what it answers and its files', () => {
    const data = buildDraftComposerData(
      {
        ...(draft as object),
        html: undefined,
        to: [address('')],
        encryptionType: 'password',
        encryptedContent: { hint: 'H', expiredAt: future },
        thread: 't1',
        reference: { id: 7, mailbox: 'inbox', action: 'reply', msgid: 'm' },
        attachments: [{ id: 'f', filename: 'a.bin', size: 3, contentType: '', disposition: 'attachment' }],
      } as never,
      'drafts',
      '304',
    );
    expect(data).toMatchObject({
      to: [{ name: 'a@example.com', address: 'a@example.com' }],
      body: 'x',
      originalEncryptionType: 'password',
      hint: 'H',
      expiration: future,
      replyToId: '7',
      referenceMailboxId: 'inbox',
      referenceAction: 'reply',
      threadId: 't1',
      attachments: [
        {
          name: 'a.bin',
          mimeType: 'application/octet-stream',
          source: { mailboxId: 'drafts', messageId: '304' },
        },
      ],
    });
  });
});

describe('unlocking user-to-user mail', () => {
  type V2VUnlock = ReturnType<typeof createV2VUnlock>;

  /**
   * Runs one unlocking and notes what is shown and reported. A sheet that is told to close reports that it has closed.
   */
  function play(storedPassword: string | null, act: (unlock: V2VUnlock) => void): string[] {
    const diary: string[] = [];
    const note = (text: string) => () => void diary.push(text);
    const unlock = createV2VUnlock({
      openPrompt: note('prompt'),
      closePrompt: () => {},
      openPasswordStep: note('password'),
      // Reports the closing at once, inside the call that asked for it. The unlocking must
      // therefore cope with `passwordStepClosed` arriving while it is still handling another step.
      closePasswordStep: () => unlock.passwordStepClosed(),
      openRecovery: note('recovery'),
      getStoredPassword: () => storedPassword,
      onPasswordVerified: (password) => diary.push(`verified ${password}`),
      onCancel: note('cancelled'),
    });
    // Each diary starts with "prompt", because presenting opens the prompt first.
    unlock.present();
    act(unlock);
    return diary;
  }

  // The stored password matters when the prompt is proved: "pw" is reported directly, while null
  // leads on to the password step. Each sequence must end in one "verified" or one "cancelled",
  // whatever is reported afterwards.
  test.each<[string, string | null, (unlock: V2VUnlock) => void, string[]]>([
    ['by PIN', 'pw', (u) => u.promptProved(), ['prompt', 'verified pw']],
    ['by PIN, without a stored password', null, (u) => u.promptProved(), ['prompt', 'password']],
    ['given up', 'pw', (u) => u.promptCancelled(), ['prompt', 'cancelled']],
    [
      'by password',
      null,
      (u) => {
        u.promptAskedForPassword();
        u.passwordProved('typed');
      },
      ['prompt', 'password', 'verified typed'],
    ],
    [
      'with a step that was swiped away',
      null,
      (u) => {
        u.promptAskedForPassword();
        u.passwordStepClosed();
        // A second report of the same closing must not add another "cancelled".
        u.passwordStepClosed();
      },
      ['prompt', 'password', 'cancelled'],
    ],
    [
      'with an opener that goes away',
      null,
      (u) => {
        u.promptAskedForPassword();
        // Dismissing closes the password step, which reports back through `closePasswordStep`.
        // That report and the second dismissal still leave a single "cancelled".
        u.dismiss();
        u.dismiss();
      },
      ['prompt', 'password', 'cancelled'],
    ],
    [
      'after a recovery',
      'new',
      (u) => {
        u.promptAskedForPassword();
        u.passwordForgotten();
        // Recovery succeeded, so the stored password "new" is reported without being typed, and
        // the closing that follows adds nothing.
        u.recovered();
        u.recoveryClosed();
      },
      ['prompt', 'password', 'recovery', 'verified new'],
    ],
    [
      'after a recovery that was given up',
      'old',
      (u) => {
        u.promptForgotPassword();
        // Closed without `recovered`, so the password step opens, even though the recovery was
        // started from the prompt. The typed password is then reported, not the stored "old".
        u.recoveryClosed();
        u.passwordProved('typed');
      },
      ['prompt', 'recovery', 'password', 'verified typed'],
    ],
    [
      'left for the recovery by e-mail',
      'old',
      (u) => {
        u.promptForgotPassword();
        // Tells the unlocking that the user went on by e-mail. The closing then ends in
        // "cancelled" instead of opening the password step as in the case above.
        u.leftForEmailRecovery();
        u.recoveryClosed();
      },
      ['prompt', 'recovery', 'cancelled'],
    ],
  ])('%s ends in one report', (_case, stored, act, diary) => expect(play(stored, act)).toEqual(diary));
});
