/*
 * Sends letters end to end against a local service and checks what the user is told and where each
 * copy ends up. A desk plays alice's application, while separately signed-in clients read the
 * mailboxes from outside it. Tests usually post rules that delay, refuse or drop requests, then
 * press Send, Undo or close, and move the desk's clock with `desk.pass`. `desk.finish` brings the
 * outstanding work to its end, so it normally comes before the comparison of `desk.said` with
 * `findPlaces`. One service is shared by the whole run, whereas the desk and the reader sessions
 * are replaced before each test.
 */
import { afterAll, beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';

/**
 * `vi.hoisted` runs ahead of the static imports, so the service is already up when the
 * application's modules load. That is also why the helper is imported dynamically here: a static
 * import wouldn't be available yet.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { beforeAccountChange } from '@/accounts/accountChange';
import { decryptAES256P } from '@/accounts/keys';
import { switchActiveAccount } from '@/accounts/resets';
import { decryptV2VMessageForUser } from '@/accounts/v2v';
import { sendCaptchaGateRef } from '@/api/captcha/captchaGates';
import { eventually } from '@/api/testing/mailSession';
import { logoutActiveAccount } from '@/auth/signOut/logout';
import type { FullMessage } from '@/mail/records';
import type { ComposerRouteParams } from '@/mail/routeParams';
import { ACCOUNTS, type Login, type TestClient } from '../../../service/testing/client';
import { buildDraftComposerData } from './opening/draftComposerData';
import { type Desk, openDesk } from './testing/desk';
import type { ComposerForm, ComposerRecipient } from './types';

afterAll(() => service.close());

/**
 * The rule paths are patterns. This one covers both the plain route and the password-encrypted
 * one, but not the route for drafts, because "drafts/" stands where the optional group would be.
 */
const SUBMIT = '/v1/messages/(password-encrypted/)?submit';
const CANCEL = '/v1/messages/cancel';
const DRAFT = '/v1/messages/drafts/submit';

const person = (login: Login): ComposerRecipient => ({
  address: ACCOUNTS[login].address,
  name: ACCOUNTS[login].name,
  valid: true,
});

/**
 * The subject matters beyond the letter itself: `read` and `findPlaces` look for "Lunch" by
 * default, so a test that changes the subject has to pass the new one to them.
 */
const LETTER = { to: [person('bob')], subject: 'Lunch', html: '<p>At noon?</p>' };
/**
 * The size has to agree with the data: eight base64 characters, one of them padding, make 6 - 1 =
 * 5 bytes. Several tests compare that 5 with the size of the attachment that arrived.
 */
const NOTE = {
  id: 'note',
  filename: 'note.txt',
  size: 5,
  uri: 'data:text/plain;base64,aGVsbG8=',
  type: 'text/plain',
};

/**
 * Gives a part of a form that is spread over LETTER. `more` comes last, so it replaces the
 * defaults, which stand for an unlocked letter without any password.
 */
const encrypted = (
  encryptionType: ComposerForm['encryption']['encryptionType'],
  more: Partial<ComposerForm['encryption']> = {},
): Pick<ComposerForm, 'encryption'> => ({
  encryption: {
    encryptionType,
    v2vPassword: null,
    isSecureModeEnabled: false,
    passwordSettings: null,
    isLocked: false,
    ...more,
  },
});
/**
 * The desk writes as alice, so her own account password goes with the form. Leaving it out and
 * setting `isLocked` is what makes Send ask for it in a later test.
 */
const SEALED = encrypted('Vorlix encryption', { v2vPassword: ACCOUNTS.alice.password });
const LOCKED = encrypted('Encrypt by password', {
  passwordSettings: { password: 'Sunflower 7', hint: 'a flower', expiration: '2100-01-01T00:00:00.000Z' },
});

/**
 * `times: 1` stands before the spread, so a wish can raise it, as `times: 3` does. A disturbance
 * that has to last is posted directly with `service.dev` and deleted by the test.
 */
const rule = (wish: object) => service.dev('POST', '/rules', { times: 1, ...wish });

/** The session has run out, and the service can't renew it for the next such request. */
async function failRenewal(path: string): Promise<void> {
  // Both rules apply once: the request is refused with 401, and the attempt to renew the session
  // fails with 503. A later attempt can therefore succeed, which makes this a passing trouble and
  // not a sign-out.
  await rule({ path, status: 401 });
  await rule({ path: 'auth/refresh', status: 503 });
}

/** A second device for each account, which reads what has arrived. */
const readers = new Map<Login, Promise<TestClient>>();

async function ask(login: Login, path: string) {
  // The promise is stored before anything is awaited, so parallel calls share one sign-in.
  // `findPlaces` relies on this when it reads two folders at once.
  const reader = readers.get(login) ?? service.signedIn(login);
  readers.set(login, reader);
  return (await (await reader).get(path)).body;
}

/** Messages of that subject in a folder, as their owner reads them. */
async function read(login: Login, folder: string, subject = 'Lunch'): Promise<FullMessage[]> {
  const path = `/v1/mailboxes/${login}-${folder}/messages`;
  const rows: FullMessage[] = (await ask(login, path)).results;
  // A subject may have been typed with spaces around it, so the row is trimmed before an exact
  // comparison. "Late lunch" doesn't count as "Lunch".
  const found = rows.filter((row) => row.subject.trim() === subject);
  // The rows of the list serve just to find the ids; each message is then fetched by itself to get
  // its full content.
  return Promise.all(found.map(({ id }) => ask(login, `${path}/${id}`)));
}

/**
 * Moves the service's clock by 200 seconds, not the desk's, which goes by `desk.pass`. Tests call
 * it before they look into a recipient's inbox, and also to make an Undo come too late.
 */
const deliverAll = () => service.dev('POST', '/time', { addMs: 200_000 });

/** The places where the letter is, with an entry for each copy. */
async function findPlaces(desk: Desk, subject = 'Lunch'): Promise<string[]> {
  const [sent, drafts] = await Promise.all([
    read('alice', 'sent', subject),
    read('alice', 'drafts', subject),
  ]);
  // Compares the subject exactly as it stands in the form. One sent copy, two drafts and the
  // letter on screen give ['sent', 'draft', 'screen']; with a single draft the result is ['sent',
  // 'screen']. So 'screen' alone doesn't tell whether a draft is stored.
  const isOnScreen = desk.screen?.form.subject === subject;
  return [
    ...sent.map(() => 'sent'),
    // One draft belongs to the letter on screen, and isn't another copy.
    ...drafts.slice(isOnScreen ? 1 : 0).map(() => 'draft'),
    ...(isOnScreen ? ['screen'] : []),
  ];
}

/**
 * Counts the requests in the log, not the letters that went out, so refused and dropped ones are
 * included. The lookbehind leaves out the saving of drafts, whose path also ends in "/submit".
 */
const submissions = async () =>
  (await service.log()).filter((line) => /POST .*(?<!drafts)\/submit$/.test(line)).length;

let desk: Desk;
beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'debug').mockImplementation(() => {});
  // Without this, a test would go on with clients that an earlier test had signed in.
  readers.clear();
  desk = await openDesk(service);
});

describe('a letter', () => {
  test('leaves once when it was closed during a slow Send, taken back and sent again', async () => {
    const judgements: ((isSensitive: boolean) => void)[] = [];
    // Each check for sensitive content stays open until the test calls the stored function, so the
    // test decides when each of the two Sends may go on.
    desk.judge = () => new Promise((judge) => judgements.push(judge));
    const first = desk.compose(LETTER);
    // Not awaited, because this Send can't end before its judgement is given. Awaiting it here
    // would block the test.
    const firstSend = first.send();
    await eventually(() => expect(judgements).toHaveLength(1));
    first.close();
    desk.pass(50);
    desk.undo();
    const again = desk.screen!;
    const secondSend = again.send();
    await eventually(() => expect(judgements).toHaveLength(2));
    again.close();
    // The first verdict comes after its Send was taken back. If that Send went on regardless,
    // there would be two submissions when the second verdict follows.
    judgements[0]?.(false);
    await firstSend;
    judgements[1]?.(false);
    await secondSend;
    await desk.finish();
    expect([desk.said, await submissions(), await findPlaces(desk)]).toEqual([
      ['Sending canceled', 'Message sent'],
      1,
      ['sent'],
    ]);
  });

  test('arrives with its quote and its files', async () => {
    const blockquoteHtml = '<div class="gmail_quote">Earlier</div>';
    // The spaces around the subject are deliberate: the recipient is expected to see "Lunch"
    // without them.
    await desk.compose({ ...LETTER, subject: ' Lunch ', blockquoteHtml, attachments: [NOTE] }).send();
    expect(desk.screen).toBeNull();
    await desk.finish();
    expect(desk.said).toEqual(['Message sent']);
    await deliverAll();
    const [received] = await read('bob', 'inbox');
    expect(received).toMatchObject({ subject: 'Lunch', attachments: [{ filename: 'note.txt', size: 5 }] });
    // The composed paragraph arrives with an inline margin, and the quote follows it unchanged,
    // both in one string.
    expect(received?.html).toEqual([`<p style="margin:0;">At noon?</p>${blockquoteHtml}`]);
    desk.view();
    expect(desk.opened).toEqual([expect.objectContaining({ mailboxId: 'alice-sent' })]);
  });

  test('to users of the service opens with their keys, and with those of its sender', async () => {
    const to = [person('bob'), person('mia')];
    await desk.compose({ ...LETTER, ...SEALED, to, attachments: [NOTE] }).send();
    await desk.finish();
    await deliverAll();
    // The sender is in the list too, since the copy in Sent has to open with alice's own keys as
    // well as the recipients' copies do with theirs.
    for (const [login, folder] of [
      ['bob', 'inbox'],
      ['mia', 'inbox'],
      ['alice', 'sent'],
    ] as const) {
      const [message] = await read(login, folder);
      const { password, encryptedSeedPhrase: phrases, address } = ACCOUNTS[login];
      const user = { address };
      const text = decryptV2VMessageForUser({
        aliases: [],
        message: message!,
        password,
        phrases,
        user,
        secret: message?.secret,
      });
      expect([login, text]).toEqual([login, '<p style="margin:0;">At noon?</p>']);
      // The empty `html` shows that the readable text isn't delivered beside the encrypted one.
      // The attachment still reports its plain size.
      expect(message).toMatchObject({ html: [], attachments: [{ size: 5 }] });
    }
  });

  test('with a password opens with it, and doesn’t tell who got a blind copy', async () => {
    await desk.compose({ ...LETTER, ...LOCKED, bcc: [person('mia')] }).send();
    await desk.finish();
    await deliverAll();
    const [received] = await read('bob', 'inbox');
    // The message itself carries just a key; the encrypted content is fetched with it and then
    // opened with the password from LOCKED.
    const { content } = await ask('bob', `/v1/encrypted-content/${received?.encryptedContent?.key}`);
    const opened = decryptAES256P(content, 'Sunflower 7');
    expect(JSON.parse(opened)).toMatchObject({
      subject: 'Lunch',
      html: ['<p style="margin:0;">At noon?</p>'],
    });
    // Searches the whole decrypted text, so a blind copy would be noticed in whatever field it was
    // named. The next check makes sure that the copy was delivered all the same.
    expect(opened).not.toContain('mia');
    expect(await read('mia', 'inbox')).toHaveLength(1);
  });
});

describe('sending', () => {
  test('happens once, however often Send is pressed', async () => {
    const screen = desk.compose(LETTER);
    // Two presses fall together and a third follows once they have ended, so both a Send under way
    // and a finished one have to hold back a repetition.
    await Promise.all([screen.send(), screen.send()]);
    await screen.send();
    await desk.finish();
    expect(await submissions()).toBe(1);
  });

  test('includes what is typed until the letter leaves', async () => {
    const screen = desk.compose({ ...LETTER, ...SEALED });
    // The delayed key lookup keeps the letter from leaving for 100 ms, which gives the change of
    // the subject time to land between the press and the request.
    await rule({ path: 'public-key', delayMs: 100 });
    const sending = screen.send();
    screen.change({ subject: 'Late lunch' });
    await sending;
    await desk.finish();
    expect(await findPlaces(desk, 'Late lunch')).toEqual(['sent']);
  });

  test('checks an unencrypted letter for sensitive content again when it changes meanwhile', async () => {
    const screen = desk.compose(LETTER);
    const judged: string[] = [];
    // The first two verdicts are "not sensitive", yet each comes for a text that has changed
    // meanwhile, so the letter is judged again. The third is "sensitive" for an unchanged text and
    // stops the Send.
    desk.judge = async ({ subject, html }) => {
      judged.push(`${subject} ${html}`);
      if (judged.length === 1) screen.change({ subject: 'PIN' });
      // This text is set without `change`, and the next judgement still has to see it.
      if (judged.length === 2) screen.unreported = { html: '<p>4711</p>' };
      return judged.length === 3;
    };
    await screen.send();
    expect(judged).toEqual(['Lunch <p>At noon?</p>', 'PIN <p>At noon?</p>', 'PIN <p>4711</p>']);
    // Sending openly accepts the warning: the count of judgements stays at 3 and the letter
    // leaves.
    await screen.sendOpenly();
    await desk.finish();
    expect([judged.length, await findPlaces(desk, 'PIN')]).toEqual([3, ['sent']]);
  });

  describe('goes on after the composer has closed', () => {
    /** Presses Send, and closes the composer while the service is asked for the recipients' keys. */
    async function leaveEarly(wish: Partial<ComposerForm> = {}) {
      // The lookup is held until the rule is deleted by its id, so whatever the caller does before
      // `finish` happens while the Send is waiting.
      const { id } = (await service.dev('POST', '/rules', { path: 'public-key', hold: true })).body;
      const screen = desk.compose({ ...LETTER, ...SEALED, ...wish });
      const sending = screen.send();
      // Closing before the lookup has reached the service would test a different moment, so the
      // log is watched for it first.
      await eventually(async () =>
        expect(await service.log()).toContainEqual(expect.stringContaining('public-key')),
      );
      screen.unreported = { html: '<p>At one?</p>' };
      screen.close();
      // Handed back as a function so that the caller can act in between. The rule has to go first:
      // `sending` waits for the held lookup and wouldn't end otherwise.
      return async () => {
        await service.dev('DELETE', `/rules/${id}`);
        await sending;
        await desk.finish();
      };
    }

    test('with the last words', async () => {
      const finish = await leaveEarly();
      desk.pass(50);
      expect(desk.app.isUndoOpen()).toBe(true);
      await finish();
      expect([desk.said, desk.composers, await findPlaces(desk)]).toEqual([['Message sent'], 1, ['sent']]);
    });

    test('until Undo is pressed', async () => {
      const finish = await leaveEarly();
      desk.pass(50);
      // Undo comes while the lookup is still held. Once it is released, the Send has to notice
      // that it was taken back, hence no submission at all.
      desk.undo();
      await finish();
      expect([desk.said, await submissions(), await findPlaces(desk)]).toEqual([
        ['Sending canceled'],
        0,
        ['screen'],
      ]);
    });

    test('until its user has to correct something', async () => {
      const stranger = { address: 'dana@foxmail.example', name: 'Dana', valid: true };
      // One recipient has no key, so the answer to the lookup turns the Send into a question for
      // the user. The closed composer has to come back with that contact marked.
      const finish = await leaveEarly({ cc: [stranger] });
      await finish();
      expect([desk.said, await findPlaces(desk)]).toEqual([
        ['Not all recipients support Vorlix encryption. Check the highlighted contacts.'],
        ['screen'],
      ]);
      expect(desk.screen!.form.cc).toMatchObject([{ lacksKey: true }]);
    });

    test('unless another account comes on screen. Its writer hears later that it wasn’t sent', async () => {
      const finish = await leaveEarly();
      // The switch happens before the lookup is answered. Nothing may be sent from then on, and
      // nothing may be said either, because bob is now looking at the screen.
      switchActiveAccount(desk.store.dispatch, 'u_bob');
      await finish();
      expect([desk.said, await submissions(), await findPlaces(desk)]).toEqual([[], 0, ['draft']]);
      switchActiveAccount(desk.store.dispatch, 'u_alice');
      // The notice for alice waits until she is back and her letters are looked after again. The
      // call returns the function that ends this.
      const stop = desk.outbox.lookAfterLetters();
      await desk.finish();
      stop();
      expect(desk.said).toEqual(["Your message wasn't sent. It is in Drafts."]);
    });

    test('but not after a kill, of which the user is told', async () => {
      await leaveEarly();
      // Only what is stored on the device outlives the kill, so the record of the letter must have
      // been written before `die`.
      await eventually(async () => expect((await desk.app.records.readAll()).size).toBe(1));
      desk.die();
      // Nobody calls `finish` in this test, so the held lookup is cleared here; otherwise it would
      // also hold up the requests of the next desk.
      await service.dev('DELETE', '/rules');
      const next = await openDesk(service, desk.device);
      const stop = next.outbox.lookAfterLetters();
      await next.finish();
      stop();
      expect([next.said, await findPlaces(next)]).toEqual([
        ["Your message wasn't sent. It is in Drafts."],
        ['draft'],
      ]);
    });

    test.each([
      ['which returns with the question', false, ['screen'], []],
      [
        'whose question waits in Drafts while another letter is on screen',
        true,
        ['draft'],
        ["Your message wasn't sent. “Lunch” is in Drafts."],
      ],
    ])('of a letter with sensitive content, %s', async (_case, isOther, places, said) => {
      const judgements: ((isSensitive: boolean) => void)[] = [];
      desk.judge = () => new Promise((judge) => judgements.push(judge));
      const screen = desk.compose(LETTER);
      const sending = screen.send();
      await eventually(() => expect(judgements).toHaveLength(1));
      screen.close();
      // A second composer takes the screen, so the first letter can't return there with its
      // question and has to wait in Drafts.
      const other = isOther ? desk.compose({ subject: 'Other' }) : null;
      judgements[0]?.(true);
      await sending;
      await desk.finish();
      // The warning belongs to the returned letter. In the other case the screen shows "Other",
      // which must not carry it.
      expect([desk.said, await findPlaces(desk), desk.screen?.isWarned]).toEqual([said, places, !isOther]);
      if (other) return;
      // No further judgement may be asked for here: nothing would answer it, and the test would
      // hang.
      await desk.screen!.sendOpenly();
      await desk.finish();
      expect(await findPlaces(desk)).toEqual(['sent']);
    });
  });

  test('asks for the account password instead of lowering the encryption', async () => {
    // The letter is locked and has no password. Send must stop and ask, and the count of 0 shows
    // that it didn't leave in a weaker form.
    const screen = desk.compose({ ...LETTER, ...encrypted('Vorlix encryption', { isLocked: true }) });
    await screen.send();
    expect([screen.isAskedForPassword, await submissions()]).toEqual([true, 0]);
  });

  test('marks recipients without a key', async () => {
    const stranger = { address: 'dana@foxmail.example', name: 'Dana', valid: true };
    const screen = desk.compose({ ...LETTER, ...SEALED, cc: [stranger] });
    await screen.send();
    // Lists `to` before `cc`, so [false, true] means that bob has a key and the added contact has
    // none.
    expect([...screen.form.to, ...screen.form.cc].map(({ lacksKey }) => lacksKey ?? false)).toEqual([
      false,
      true,
    ]);
    expect(desk.said).toEqual([
      'Not all recipients support Vorlix encryption. Check the highlighted contacts.',
    ]);
    // A lookup that fails is not the same as a missing key: the user is asked to try again, and
    // isn't told that a contact lacks support.
    await rule({ path: 'public-key', status: 500 });
    await screen.send();
    expect(desk.said.at(-1)).toBe("Couldn't check recipients for Vorlix encryption. Please try again.");
  });

  // The function in each row runs after the other device has sent the letter and before Send is
  // pressed here.
  test.each<[string, (screen: NonNullable<Desk['screen']>) => Promise<unknown>]>([
    ['', async () => {}],
    ['also if Sent can’t be read for a moment', () => rule({ path: 'alice-sent/messages$', status: 503 })],
    [
      'also if a later word has made another draft',
      async (screen) => {
        // The change leads to a new draft after the 1000 ms, so the letter on screen no longer
        // belongs to the draft that the other device has sent.
        screen.change({ html: '<p>At noon, then?</p>' });
        desk.pass(1000);
        await eventually(async () => expect(await read('alice', 'drafts')).toHaveLength(1));
        await service.finishRequests();
      },
    ],
  ])(
    'needs a second press when another device has sent the letter from its draft %s',
    async (_when, prepare) => {
      desk.compose(LETTER).close();
      await desk.finish();
      const [stored] = await read('alice', 'drafts');
      const { from, to, cc, bcc, subject, id } = stored!;
      const data = buildDraftComposerData(stored!, 'alice-drafts', String(id));
      const screen = desk.compose({}, { mode: 'draft', data });
      // The client exists already, because reading the drafts above signed alice in.
      const other = await readers.get('alice')!;
      // The text differs from the stored draft, so what ties the two letters together is
      // `draftId`.
      const sent = { from, to, cc, bcc, subject, html: 'At noon!', attachments: [], draftId: id };
      await other.post('/v1/messages/submit', sent, await other.ticket());
      await prepare(screen);
      // Not awaited; `desk.finish` is left to bring the Send to its end, including the case where
      // Sent fails at first.
      void screen.send();
      await desk.finish();
      // `splice(0)` also empties the list, so the comparison after the second press sees just what
      // is said from then on.
      expect([desk.said.splice(0), (await read('alice', 'sent')).length, desk.screen === screen]).toEqual([
        ['This message is already in Sent. Press Send again to send it once more.'],
        1,
        true,
      ]);
      await screen.send();
      await desk.finish();
      expect([desk.said, await findPlaces(desk)]).toEqual([['Message sent'], ['sent', 'sent']]);
    },
  );

  test('also removes a draft that was stored by a save without an answer', async () => {
    // With `after`, the service carries out the save and then drops the answer. The draft is
    // stored, but the application hasn't been told.
    await service.dev('POST', '/rules', { path: DRAFT, drop: true, after: true });
    desk.compose(LETTER).close();
    await eventually(async () => expect(desk.outbox.rows.get()).toHaveLength(1));
    // The Drafts folder can't be read either, so the letter has to be opened from the row that the
    // application kept itself.
    await service.dev('POST', '/rules', { path: 'alice-drafts', drop: true });
    const { id, mailbox } = desk.outbox.rows.get()[0]!;
    const stored = await desk.outbox.openDraft({ mailbox, id: String(id) });
    const screen = desk.compose({}, (stored as { params: ComposerRouteParams }).params);
    await service.finishRequests();
    await service.dev('DELETE', '/rules');
    await screen.send();
    await desk.finish();
    expect([desk.said, await findPlaces(desk)]).toEqual([['Message sent'], ['sent']]);
  });

  test('leaves no draft behind though the session can’t be renewed for a moment', async () => {
    const screen = desk.compose(LETTER);
    desk.pass(1000);
    await eventually(async () => expect(await read('alice', 'drafts')).toHaveLength(1));
    await service.finishRequests();
    // So the request doesn't name the draft, and the application has to delete it.
    await rule({ method: 'GET', path: 'alice-drafts/messages/', status: 400 });
    // The next request under that path is the deletion. It meets a session that can't be renewed
    // at once, so giving up after one attempt would leave a draft beside the sent letter.
    await failRenewal('alice-drafts/messages/');
    await screen.send();
    await desk.finish();
    expect([desk.said, await findPlaces(desk)]).toEqual([['Message sent'], ['sent']]);
  });

  test('names the sender even before the profile has loaded', async () => {
    await desk.compose({ ...LETTER, selectedFrom: { id: '', name: '', address: '' } }).send();
    await desk.finish();
    expect((await read('alice', 'sent'))[0]?.from).toMatchObject({ address: 'alice@vorlix.example' });
  });
});

describe('a letter that is taken back', () => {
  const REPLY = {
    mode: 'reply' as const,
    data: { replyToId: '69', mailboxId: 'alice-inbox' },
  };

  /** Presses Undo once the request has left. No time passes until the service has answered everything. */
  const takeBack = async (letters = 1) => {
    // Lets the request leave. The number to wait for counts every submission of the test so far,
    // so a second letter needs 2, and so does a letter that was sent twice.
    desk.pass(50);
    await eventually(async () => expect(await submissions()).toBe(letters));
    desk.undo();
    await service.finishRequests();
    await desk.finish();
  };

  // Without `after`, the service doesn't carry out the request. With it, the work is done and just
  // the answer is late or lost, so the letter really is in Sent or really is canceled while the
  // application can't tell.
  test.each([
    ['before it has arrived', async () => rule({ path: SUBMIT, drop: true })],
    ['while its answer is on the way', async () => rule({ path: SUBMIT, delayMs: 50, after: true })],
    ['after it was refused', async () => rule({ path: SUBMIT, status: 403, body: { code: 'Other' } })],
    ['though the network is gone for a moment', async () => rule({ path: CANCEL, drop: true, times: 3 })],
    ['though the answer to that is lost', async () => rule({ path: CANCEL, drop: true, after: true })],
    ['though the session can’t be renewed for a moment', async () => failRenewal(CANCEL)],
  ])('%s is on screen again', async (_when, disturb) => {
    await disturb();
    await desk.compose({ ...LETTER, blockquoteHtml: '<p>Earlier</p>', attachments: [NOTE] }, REPLY).send();
    await takeBack();
    expect([desk.said, await findPlaces(desk)]).toEqual([['Sending canceled'], ['screen']]);
    const { form } = desk.screen!;
    expect(form).toMatchObject({ ...LETTER, blockquoteHtml: '<p>Earlier</p>', attachments: [NOTE] });
    // Sending once more shows that the restored letter is whole: the file still has its content,
    // and the message it replies to is marked as answered.
    await desk.screen!.send();
    await desk.finish();
    expect(await findPlaces(desk)).toEqual(['sent']);
    expect((await read('alice', 'sent'))[0]).toMatchObject({ attachments: [{ size: 5 }] });
    expect(await ask('alice', '/v1/mailboxes/alice-inbox/messages/69')).toMatchObject({ answered: true });
  });

  test('before the request has left is never sent', async () => {
    await desk.compose(LETTER).send();
    // Undo follows in the same turn as `pass`, without waiting for the log as `takeBack` does, so
    // the request has had no chance to go out.
    desk.pass(50);
    desk.undo();
    await desk.finish();
    expect([desk.said, await findPlaces(desk), await submissions()]).toEqual([
      ['Sending canceled'],
      ['screen'],
      0,
    ]);
  });

  test('while a captcha is asked for is not sent once that is solved', async () => {
    await service.dev('POST', '/identity', { challenge: 'captcha' });
    let solve = (_: string) => {};
    // Keeps the answer to the captcha in the test's hands, so that it can be solved after Undo.
    // The token must then not lead to a letter that leaves after all.
    sendCaptchaGateRef.current = { solve: () => new Promise((resolve) => (solve = resolve)) };
    await desk.compose(LETTER).send();
    await takeBack();
    solve('token');
    await desk.finish();
    // The challenge is a setting of the shared service, so it is switched off again.
    await service.dev('POST', '/identity', { challenge: 'none' });
    expect([desk.said, await findPlaces(desk)]).toEqual([['Sending canceled'], ['screen']]);
  });

  test('keeps its encryption with everything that belongs to it', async () => {
    await desk.compose({ ...LETTER, ...LOCKED }).send();
    await takeBack();
    expect(desk.screen!.form.encryption).toEqual(LOCKED.encryption);
    desk.screen!.close();
    await desk.compose({ ...LETTER, ...SEALED, subject: 'Secret' }).send();
    // The first letter's request is still in the log, so this one makes it two.
    await takeBack(2);
    expect(desk.screen!.form.encryption).toMatchObject({ encryptionType: 'Vorlix encryption' });
    desk.screen!.close();
    await desk.finish();
    expect((await read('alice', 'drafts', 'Secret'))[0]).toMatchObject({ html: ['<p>At noon?</p>'] });
  });

  test('too late stays sent, and the user is told so', async () => {
    await desk.compose(LETTER).send();
    await eventually(async () => expect(await read('alice', 'sent')).toHaveLength(1));
    // The service's clock runs past the time in which it cancels, while the desk's clock stands
    // still. So Undo is still offered here, but the service no longer accepts it.
    await deliverAll();
    await takeBack();
    expect([desk.said, await findPlaces(desk)]).toEqual([['Message already sent'], ['sent']]);
  });

  /** Sends the letter in Sent Mail once more, as a browser does by itself when an answer breaks off. */
  async function sendTwin(): Promise<void> {
    const { from, to, cc, bcc, subject, html } = (await read('alice', 'sent'))[0]!;
    const other = await readers.get('alice')!;
    // The body is read as a list of strings, here with one entry, and is submitted as a single
    // string.
    const twin = { from, to, cc, bcc, subject, html: String(html), attachments: [] };
    await other.post('/v1/messages/submit', twin, await other.ticket());
  }

  test('leaves one draft though neither the answer nor Drafts can be read at first', async () => {
    // The cancellation is carried out but its answer is lost, and the list of drafts fails once as
    // well. Until one of them can be read, the application can't know whether a draft exists, and
    // closing must not add a second one.
    await rule({ path: CANCEL, drop: true, after: true });
    await rule({ path: 'alice-drafts/messages$', status: 503 });
    await desk.compose(LETTER).send();
    await takeBack();
    desk.screen!.close();
    await desk.finish();
    expect([desk.said, await findPlaces(desk)]).toEqual([['Sending canceled'], ['draft']]);
  });

  test.each([0, 1])(
    'counts as sent when the network has sent it twice, after %i failures',
    async (failures) => {
      await desk.compose(LETTER).send();
      await eventually(async () => expect(await read('alice', 'sent')).toHaveLength(1));
      await sendTwin();
      // With 0 failures there is no rule at all, and Sent can be read at once.
      if (failures) await rule({ path: 'alice-sent/messages$', status: 503, times: failures });
      await takeBack(2);
      // Undo takes back one copy and the other remains. Since the recipients get that one, the
      // letter counts as sent and isn't reopened.
      expect([desk.said, await findPlaces(desk)]).toEqual([['Message already sent'], ['sent']]);
    },
  );

  test('leaves once when the network has sent it twice, though the other copy can’t be read at first', async () => {
    await desk.compose(LETTER).send();
    await eventually(async () => expect(await read('alice', 'sent')).toHaveLength(1));
    await service.finishRequests();
    await sendTwin();
    const [twin] = await read('alice', 'sent');
    // The `$` ends the pattern after this id, so the list and the other copy can still be read.
    await rule({ path: `alice-sent/messages/${twin!.id}$`, status: 503 });
    desk.outbox.followCopies(twin!);
    await service.finishRequests();
    // The failed reading of the copy is tried again after a while, so the clock has to move before
    // the surplus copy can go.
    desk.pass(1000);
    await desk.finish();
    expect([desk.said, await findPlaces(desk)]).toEqual([['Message sent'], ['sent']]);
  });

  test('goes to Drafts while another letter is on screen', async () => {
    await desk.compose(LETTER).send();
    desk.compose({ subject: 'Other' });
    await takeBack();
    expect([desk.said, await findPlaces(desk)]).toEqual([['Sending canceled'], ['draft']]);
    expect(desk.screen!.form.subject).toBe('Other');
  });
});

describe('a letter that can’t be sent', () => {
  // The same refusal is explained in two ways below: for a plain letter as the writer's own full
  // storage, for an encrypted one as the recipient's.
  const STORAGE = { status: 403, body: { code: 'StorageLimitExceeded' } };

  // In the last row the answer claims success with an id, but the rule answered in place of the
  // service and nothing was stored. The claim has to be checked against Sent and not simply
  // believed.
  test.each([
    [
      {},
      STORAGE,
      'Storage is full, sending is unavailable. Delete messages or ask the owner to change the plan.',
    ],
    [SEALED, STORAGE, "The recipient's mailbox is full. The reply was not delivered."],
    [LOCKED, { status: 400 }, 'Failed to send encrypted message'],
    [{}, { status: 200, body: { success: false } }, 'Failed to send message'],
    [{}, { status: 200, body: { success: true, id: 1, mailbox: 'alice-sent' } }, 'Failed to send message'],
  ])('comes back with the reason: %#', async (mode, answer, reason) => {
    await rule({ path: SUBMIT, ...answer });
    await desk.compose({ ...LETTER, ...mode }).send();
    await desk.finish();
    expect([desk.said, await findPlaces(desk)]).toEqual([[reason], ['screen']]);
  });

  test('goes to Drafts while another letter is on screen, as soon as the service can be reached', async () => {
    await rule({ path: SUBMIT, status: 400 });
    await rule({ path: DRAFT, drop: true, times: 2 });
    await desk.compose(LETTER).send();
    desk.compose({ subject: 'Other' });
    await desk.finish();
    // Each attempt moves the clock by another 5 seconds, so that the repeated saves come due after
    // the two that were dropped.
    await eventually(async () => {
      desk.pass(5000);
      expect(await findPlaces(desk)).toEqual(['draft']);
    });
  });

  // A blank subject is replaced by the recipient's name. A long one is cut: "Lunch " and twice
  // "and supper " and "an" make 6 + 22 + 2 = 30 characters before the ellipsis.
  test.each([
    [{}, { status: 400 }, 'Failed to send message. “Lunch” is in Drafts.'],
    [{ subject: ' ' }, STORAGE, /change the plan\. Your message to Bob \S+ is in Drafts\.$/],
    [
      { subject: `Lunch ${'and supper '.repeat(9)}` },
      { status: 400 },
      /message\. “Lunch (and supper ){2}an…” is in/,
    ],
  ])('is named while another one is on screen: %#', async (wish, answer, text) => {
    await rule({ path: SUBMIT, ...answer });
    await desk.compose({ ...LETTER, ...wish }).send();
    desk.compose({ subject: 'Other' });
    await desk.finish();
    expect(desk.said).toEqual([typeof text === 'string' ? text : expect.stringMatching(text)]);
  });

  test('is not taken for one that another device has sent', async () => {
    const other = await service.signedIn('alice');
    const { name, address } = ACCOUNTS.alice;
    // The same subject and recipient but another text. After the desk's own request is dropped,
    // this letter must not be mistaken for it, so 'sent' in the result is the other device's.
    const alike = { subject: 'Lunch', html: 'Or at one?', attachments: [] };
    const people = { from: { name, address }, to: [{ name: '', address: person('bob').address }] };
    await other.post('/v1/messages/submit', { ...people, cc: [], bcc: [], ...alike }, await other.ticket());
    await rule({ path: SUBMIT, drop: true });
    await desk.compose(LETTER).send();
    await desk.finish();
    expect([desk.said, await findPlaces(desk)]).toEqual([['Failed to send message'], ['sent', 'screen']]);
  });

  test('because its captcha was closed says so at once', async () => {
    await service.dev('POST', '/identity', { challenge: 'captcha' });
    sendCaptchaGateRef.current = { solve: async () => null };
    await desk.compose(LETTER).send();
    const reason = 'Verification was not completed. Please try again.';
    // The clock isn't moved before this, so the reason has to appear without waiting for any
    // timer.
    await eventually(async () => expect(desk.said).toEqual([reason]));
    await service.dev('POST', '/identity', { challenge: 'none' });
    await desk.finish();
    expect(await findPlaces(desk)).toEqual(['screen']);
  });

  test('counts as sent when the network repeated the request that had a solved captcha', async () => {
    const challenge = { challenge_id: 'one', type: 'captcha', params: {} };
    const refusal = { path: SUBMIT, status: 403, body: { code: 'ChallengeRequired', challenge } };
    // The first request is refused before it is carried out. The second, which has the token, is
    // carried out and refused as well, so a captcha is asked for again although the letter is
    // already in Sent.
    await rule(refusal);
    await rule({ ...refusal, after: true });
    // The second question gets null, as if it had been closed. Taken alone, that would read as a
    // failed Send.
    const answers = ['token', null];
    sendCaptchaGateRef.current = { solve: async () => answers.shift() ?? null };
    await desk.compose(LETTER).send();
    await desk.finish();
    expect([desk.said, await findPlaces(desk)]).toEqual([['Message sent'], ['sent']]);
  });

  test('because one of its files can’t be read stays on screen', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    // The file is read before anything is submitted, so the failure is known without a request and
    // without `desk.finish`.
    await desk.compose({ ...LETTER, attachments: [{ ...NOTE, uri: 'file:///note.txt' }] }).send();
    expect([desk.said, await findPlaces(desk), await submissions()]).toEqual([
      ['Failed to send message'],
      ['screen'],
      0,
    ]);
  });

  test('is not called unsent when Sent Mail can’t be read', async () => {
    await rule({ path: SUBMIT, drop: true, after: true });
    await rule({ path: 'mailboxes/alice-sent/messages', status: 503, times: 3 });
    await desk.compose(LETTER).send();
    await desk.finish();
    const unclear = "We couldn't check whether your message was sent. Look in Sent before you send it again.";
    // The letter is in both places, and the application can't see the copy in Sent. It therefore
    // keeps the letter on screen and claims neither outcome.
    expect([desk.said, await findPlaces(desk)]).toEqual([[unclear], ['sent', 'screen']]);
  });

  test('while the application is away is named when the user is back, also after a kill', async () => {
    await rule({ path: SUBMIT, status: 400 });
    await desk.compose(LETTER).send();
    // The failure comes while nobody is looking, so it isn't said on this desk. It has to outlast
    // the kill and be told by the next one.
    desk.appState.set('background');
    await desk.finish();
    desk.die();
    const next = await openDesk(service, desk.device);
    const stop = next.outbox.lookAfterLetters();
    await next.finish();
    stop();
    expect([desk.said, next.said]).toEqual([[], ["Your message wasn't sent. It is in Drafts."]]);
    expect(await findPlaces(next)).toEqual(['draft']);
  });

  test('for want of a network says so at once, and is kept', async () => {
    desk.connectivity.set(false);
    await desk.compose(LETTER).send();
    // Compared without `desk.finish`, so the message must be there as soon as Send returns. The
    // readers have their own connection and can still look into the folders.
    expect([desk.said, await findPlaces(desk)]).toEqual([
      ['No connection. Your message is in Drafts.'],
      ['screen'],
    ]);
  });

  // With `after`, the letter is in Sent in each case. An empty answer with status 200 is as
  // useless as none, because it doesn't say what became of the letter.
  test.each([{ drop: true }, { status: 503 }, { status: 200, body: '' }, { status: 200, body: {} }])(
    'counts as sent when only its answer was lost: %j',
    async (loss) => {
      await rule({ path: SUBMIT, after: true, ...loss });
      await desk.compose(LETTER).send();
      await desk.finish();
      expect([desk.said, await findPlaces(desk)]).toEqual([['Message sent'], ['sent']]);
    },
  );
});

test('the time for Undo begins with the answer and ends when the application goes into the background', async () => {
  await desk.compose(LETTER).send();
  // These 50 seconds pass before the answer and must not use up the time for Undo. It lasts 7000
  // ms from the answer: still open after 6999, closed one later.
  desk.pass(50_000);
  await eventually(async () => expect(await submissions()).toBe(1));
  await service.finishRequests();
  desk.pass(6999);
  expect(desk.app.isUndoOpen()).toBe(true);
  desk.pass(1);
  expect(desk.app.isUndoOpen()).toBe(false);
  await desk.compose(LETTER).send();
  desk.appState.set('background');
  expect(desk.app.isUndoOpen()).toBe(false);
});

test('“Sending message...” stays as long as the letter is under way, unless its user closes it', async () => {
  const { id } = (await service.dev('POST', '/rules', { path: SUBMIT, hold: true })).body;
  const shown: unknown[] = [];
  // Notes which message is visible after the given time, so that the whole sequence can be
  // compared at once.
  const look = (ms: number) => {
    desk.pass(ms);
    shown.push(desk.toasts.shown.get()?.content);
  };
  await desk.compose(LETTER).send();
  look(50);
  look(120_000);
  desk.app.showInfo('Copied');
  look(0);
  look(3000);
  switchActiveAccount(desk.store.dispatch, 'u_bob');
  // Starts looking after letters for bob and stops at once. Alice's letter must not show on his
  // screen, hence undefined at this place.
  desk.outbox.lookAfterLetters()();
  look(0);
  switchActiveAccount(desk.store.dispatch, 'u_alice');
  // The looking after begins here; just the function that stops it is left for the end of the
  // test.
  onTestFinished(desk.outbox.lookAfterLetters());
  look(0);
  await service.dev('DELETE', `/rules/${id}`);
  await desk.finish();
  const sending = 'Sending message...';
  // "Copied" covers the message for a while, and 3 seconds later the letter's own message is back,
  // because the letter is still under way.
  expect(shown).toEqual([sending, sending, 'Copied', sending, undefined, sending]);
  expect([desk.said, desk.toasts.shown.get()]).toEqual([['Copied', 'Message sent'], null]);
});

test('“Message sent” doesn’t end the time in which the next letter can be undone', async () => {
  await desk.compose(LETTER).send();
  await service.finishRequests();
  await desk.compose({ ...LETTER, subject: 'Tea' }).send();
  await service.finishRequests();
  // 5 of the 7 seconds for Undo have passed. Nothing has been said about the first letter yet, as
  // that would take the place of Undo for the second.
  desk.pass(5000);
  expect([desk.said, desk.app.isUndoOpen()]).toEqual([[], true]);
  desk.undo();
  await desk.finish();
  expect([desk.said, await findPlaces(desk), await findPlaces(desk, 'Tea')]).toEqual([
    ['Sending canceled'],
    ['sent'],
    ['screen'],
  ]);
});

describe('while a letter is being sent', () => {
  test('a switch of accounts changes nothing: the first account sends it and deletes its draft', async () => {
    const screen = desk.compose(LETTER);
    // The draft has to exist before Send, otherwise there would be nothing for the first account
    // to delete after the switch.
    desk.pass(1000);
    await eventually(async () => expect(await read('alice', 'drafts')).toHaveLength(1));
    await rule({ path: SUBMIT, delayMs: 100 });
    await screen.send();
    switchActiveAccount(desk.store.dispatch, 'u_bob');
    await desk.finish();
    expect(await findPlaces(desk)).toEqual(['sent']);
  });

  // The number is how often the captcha may have been asked for. In the second case the service's
  // answer is held, so the demand for a captcha arrives after the switch and no question may open.
  test.each([
    ['is open', {}, 1],
    ['would open later', { path: SUBMIT, hold: true }, 0],
  ])(
    'a switch of accounts while a captcha %s closes the question, and the writer hears later that nothing was sent',
    async (_when, slowness, asked) => {
      // Behaves like a gate that closes on a switch of accounts: the registered callback answers
      // null. The registration is undone when the test ends.
      const solve = vi.fn(
        () => new Promise<null>((resolve) => onTestFinished(beforeAccountChange(() => resolve(null)))),
      );
      sendCaptchaGateRef.current = { solve };
      await service.dev('POST', '/identity', { challenge: 'captcha' });
      if ('path' in slowness) await rule(slowness);
      await desk.compose(LETTER).send();
      await eventually(async () =>
        expect([await submissions(), solve.mock.calls]).toMatchObject([1, { length: asked }]),
      );
      switchActiveAccount(desk.store.dispatch, 'u_bob');
      // Releases the held answer, so the demand for a captcha now reaches the application while
      // bob is on screen.
      await service.dev('DELETE', '/rules');
      await desk.finish();
      await service.dev('POST', '/identity', { challenge: 'none' });
      expect([solve.mock.calls.length, desk.said, await findPlaces(desk)]).toEqual([asked, [], ['draft']]);
      switchActiveAccount(desk.store.dispatch, 'u_alice');
      const stop = desk.outbox.lookAfterLetters();
      await desk.finish();
      stop();
      expect(desk.said).toEqual(["Your message wasn't sent. It is in Drafts."]);
    },
  );

  test('a switch of accounts brings a letter that fails into the Drafts of the account that wrote it', async () => {
    await rule({ path: SUBMIT, delayMs: 50, status: 400 });
    await desk.compose(LETTER).send();
    switchActiveAccount(desk.store.dispatch, 'u_bob');
    await desk.finish();
    expect([desk.screen, await findPlaces(desk)]).toEqual([null, ['draft']]);
  });

  test.each([
    ['is sent', {}, 'sent'],
    ['is kept', { status: 400 }, 'draft'],
  ])('signing out waits until the letter %s', async (_case, answer, place) => {
    desk.compose({ ...LETTER, subject: 'Unfinished' });
    // Takes the composer off the screen without closing it, so its letter isn't saved that way.
    // Signing out still has to bring it into Drafts.
    desk.screen = null;
    await rule({ path: SUBMIT, delayMs: 100, ...answer });
    await desk.compose(LETTER).send();
    // Not awaited yet: signing out waits for the letter, and `desk.finish` is what brings that to
    // an end.
    const leaving = desk.store.dispatch(logoutActiveAccount());
    await desk.finish();
    await leaving;
    const log = await service.log();
    // Compares the last positions in the log: with the save at 5 and the logout at 6 the result is
    // true. A logout that is missing has position -1 and fails. A save after the logout would come
    // from an ended session.
    const isLast = (line: string) => log.lastIndexOf(line) > log.lastIndexOf(`POST ${DRAFT}`);
    expect(isLast('POST /v1/auth/logout')).toBe(true);
    expect([await findPlaces(desk), await findPlaces(desk, 'Unfinished')]).toEqual([[place], ['draft']]);
  });
});
