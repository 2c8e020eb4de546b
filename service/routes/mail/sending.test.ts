/*
 * Drives the mail routes over HTTP as two signed-in users and compares what lands in the mailboxes
 * of sender and recipient. One service instance serves the whole run, and each test gets new
 * clients for Alice and Bob. Alice sends through `send`, `later` moves the service past the time
 * to undo, and `newest` reads the result from either side. The `service.dev` calls steer the
 * service from outside: they shift its time, hold requests and expose the outbox and the queue.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { accountNode, decryptText, encryptText, seal, unseal } from '../../keys';
import { ALICE, BOB } from '../../seed/accounts';
import type { TestClient } from '../../testing/client';
import { listen } from '../../testing/events';
import { startFreshService } from '../../testing/freshService';

const service = await startFreshService();
let alice: TestClient;
let bob: TestClient;
beforeEach(async () => {
  alice = await service.signedIn('alice');
  bob = await service.signedIn('bob');
});

const FROM = { name: 'Alice Hart', address: 'alice@vorlix.example' };
const TO_BOB = { name: 'Bob Stone', address: 'bob@vorlix.example' };
const FILE = {
  filename: 'note.txt',
  contentType: 'text/plain',
  content: Buffer.from('hello').toString('base64'),
  contentDisposition: 'attachment',
  size: 5,
};

/**
 * `more` is spread last, so a test can replace a default field or add one that the route does not
 * know.
 */
const mail = (more: object = {}) => ({
  from: FROM,
  to: [TO_BOB],
  cc: [],
  bcc: [],
  subject: 'Lunch',
  html: '<p>At noon?</p>',
  attachments: [FILE],
  ...more,
});

/**
 * Takes a new ticket for each call and returns just the body. The refusal tests therefore compare
 * error texts and not status codes.
 */
async function send(body: object, path = '/v1/messages/submit') {
  return (await alice.post(path, body, await alice.ticket())).body;
}

/**
 * Reads the list first and then the first row in full, because the tests need fields such as
 * `attachments` and `msgid`. It relies on the list starting with the latest message, and an empty
 * folder makes it throw.
 */
async function newest(client: TestClient, folder: string) {
  const { results } = (await client.get(`/v1/mailboxes/${folder}/messages`)).body;
  return (await client.get(`/v1/mailboxes/${folder}/messages/${results[0].id}`)).body;
}

/**
 * Moves the service on by 71 seconds, enough for the time to undo to run out, so that no test has
 * to wait for it.
 */
const later = () => service.dev('POST', '/time', { addMs: 71_000 });

describe('a sent message', () => {
  test('is delivered after the time to undo, without the names of the blind copies', async () => {
    const outside = { name: '', address: 'dana@foxmail.example' };
    const sent = await send(mail({ bcc: [outside] }));
    expect(sent).toMatchObject({ success: true, mailbox: 'alice-sent' });
    // Bob still sees the seeded message on top: until the time to undo is over, the mail exists in
    // Alice's sent folder but not in his inbox.
    expect((await newest(bob, 'bob-inbox')).subject).toBe('News of week 20');
    await later();
    const received = await newest(bob, 'bob-inbox');
    // The request held HTML alone; `text` was derived from it, so `<p>At noon?</p>` became `At
    // noon?`.
    expect(received).toMatchObject({ subject: 'Lunch', text: 'At noon?', bcc: [], seen: false });
    expect(received.msgid).toBe((await newest(alice, 'alice-sent')).msgid);
    const { outbox, queue } = (await service.dev('GET', '/state?user=alice')).body;
    // The outbox lists the outside address but not Bob, whose copy went straight to his inbox. The
    // empty queue shows that the submission is finished.
    expect([outbox, queue]).toEqual([
      [{ to: outside.address, subject: 'Lunch', at: expect.any(String) }],
      [],
    ]);
    // The upload was base64 and the download is plain again. Both copies of the mail name the same
    // file id.
    const file = received.attachments[0];
    const path = `/v1/mailboxes/bob-inbox/messages/${received.id}/attachments/${file.id}`;
    expect((await bob.get(path)).body).toBe('hello');
    expect((await newest(alice, 'alice-sent')).attachments[0].id).toBe(file.id);
  });

  test('can be undone: it is a draft again, and the answered message loses its mark', async () => {
    const reference = { mailbox: 'alice-inbox', id: 69, action: 'reply' };
    const isAnswered = async () => (await alice.get('/v1/mailboxes/alice-inbox/messages/69')).body.answered;
    const { submissionId, id } = await send(mail({ reference, draftId: 301 }));
    expect(await isAnswered()).toBe(true);
    // Submitting with `draftId` removes that draft at once, before the time to undo has passed.
    expect((await alice.get('/v1/mailboxes/alice-drafts/messages/301')).status).toBe(404);
    const { body } = await alice.post('/v1/messages/cancel', { submissionId });
    expect(body).toMatchObject({ success: true, mailbox: 'alice-drafts' });
    expect(await isAnswered()).toBe(false);
    expect((await alice.get(`/v1/mailboxes/alice-sent/messages/${id}`)).status).toBe(404);
    // The restored draft is found under the `uid` from the cancel answer, and it has kept its
    // reference, so it can still be sent as a reply.
    expect(await newest(alice, 'alice-drafts')).toMatchObject({
      id: body.uid,
      html: ['<p>At noon?</p>'],
      reference,
    });
    // A second cancel finds no submission in the queue and reports `success: false`, not an error.
    expect((await alice.post('/v1/messages/cancel', { submissionId })).body).toEqual({ success: false });
  });

  test('is accepted although the client disconnected, and the log shows that', async () => {
    const path = '/v1/messages/submit';
    await service.dev('POST', '/rules', { path, hold: true });
    const headers = await alice.ticket();
    const client = new AbortController();
    const sending = alice.send('POST', path, { body: mail(), headers, signal: client.signal });
    // Looks up the recorded exchange for the submit path anew on each poll, since its body and
    // status are filled in while the request is on its way.
    const getExchange = async () =>
      (await service.dev('GET', '/requests')).body.find(
        (exchange: { path: string }) => exchange.path === path,
      );
    // The abort has to wait until the service has recorded the body. Aborting sooner could cut off
    // the request before there was a message to accept.
    await expect.poll(async () => (await getExchange())?.body).not.toBeFalsy();
    client.abort();
    await expect(sending).rejects.toThrow();
    await expect.poll(async () => (await getExchange()).status).toBe(499);
    // Removing the rule lets the held request continue, now without a client. The sent folder is
    // polled because nothing else tells the test when the route is done.
    await service.dev('DELETE', '/rules');
    await expect.poll(async () => (await newest(alice, 'alice-sent')).subject).toBe('Lunch');
    // Delivery here proves that the time to undo also starts when the connection was closed before
    // the route answered.
    await later();
    expect((await newest(bob, 'bob-inbox')).subject).toBe('Lunch');
  });

  test('does not reach a user who has blocked its sender', async () => {
    await bob.send('PUT', '/v1/blacklists/senders', { body: { address: FROM.address, name: null } });
    await send(mail());
    await later();
    expect((await newest(bob, 'bob-inbox')).subject).toBe('News of week 20');
  });

  // The rows cover an address of another user, eleven blind copies where ten are allowed, and a
  // field that the body shape does not list.
  test.each([
    [{ from: TO_BOB }, 'Sender address is not yours'],
    [{ bcc: Array(11).fill(TO_BOB) }, 'Too many recipients'],
    [{ identityHeaders: {} }, 'Input validation failed'],
  ])('with %j is refused', async (more, error) => {
    expect((await send(mail(more))).error).toBe(error);
  });
});

test('user-to-user mail is decrypted with the key of the address that received it', async () => {
  const secret = '00112233445566778899aabbccddeeff';
  const { html: _, ...plain } = mail({ attachments: [] });
  // The same secret is sealed once for Bob and once for Alice, so each can open the mail with
  // their own key.
  const to = { ...TO_BOB, secret: seal(secret, BOB.publicKey) };
  const from = { ...FROM, secret: seal(secret, ALICE.publicKey) };
  const sealed = {
    encrypted: true,
    encryptionType: 'v2v',
    html: '',
    text: encryptText('<p>4711</p>', secret),
  };
  // This address comes with a sealed secret too. It is refused because the service knows no public
  // key for it.
  const outside = { name: '', address: 'dana@foxmail.example', secret: to.secret };
  expect((await send({ ...plain, ...sealed, from, to: [outside] })).error).toBe('Recipient has no key');
  await send({ ...plain, ...sealed, from, to: [to] });
  await later();
  const received = await newest(bob, 'bob-inbox');
  const opened = Buffer.from(unseal(received.secret, await accountNode(BOB.phrase), 0)).toString();
  expect(decryptText(received.text, opened)).toBe('<p>4711</p>');
  // The service holds ciphertext only, so it has no intro and no HTML to offer.
  expect(received).toMatchObject({ encrypted: true, encryptionType: 'v2v', intro: '', html: [] });
  // Alice's copy carries the secret sealed for her; with Bob's she could not read her own sent
  // mail.
  expect((await newest(alice, 'alice-sent')).secret).toBe(from.secret);
});

test('the content of password mail is stored separately until it expires', async () => {
  const { html: _, attachments: __, ...plain } = mail();
  // Builds a body that the password shape accepts: `html` is a list with one empty string,
  // `attachments` is empty, and the content travels encrypted in `text`.
  const locked = (expiredAt: string) => ({
    ...plain,
    expiredAt,
    hint: 'a flower',
    html: [''],
    date: new Date().toISOString(),
    attachments: [],
    text: encryptText('{}', 'Sunflower 7'.padEnd(32)),
  });
  const path = '/v1/messages/password-encrypted/submit';
  expect((await send(locked('2020-01-01T00:00:00.000Z'), path)).error).toBe('Expiration is in the past');
  await send(locked(new Date(Date.now() + 3_600_000).toISOString()), path);
  await later();
  const { encryptedContent } = await newest(bob, 'bob-inbox');
  expect((await bob.get(`/v1/encrypted-content/${encryptedContent.key}`)).status).toBe(200);
  // The mail expires one hour after it was built. With the 71 seconds from `later`, this step puts
  // the service just past that moment, and the answer turns from 200 to 410.
  await service.dev('POST', '/time', { addMs: 3_600_000 });
  expect((await bob.get(`/v1/encrypted-content/${encryptedContent.key}`)).status).toBe(410);
});

describe('a draft', () => {
  // `more` is spread a second time so that it can also override the `null` in `encryptionType`.
  const draft = (more: object = {}) => ({ ...mail(more), encryptionType: null, ...more });

  test('keeps its id when it is replaced, and joins the conversation that it answers', async () => {
    const listener = await listen(service.url, alice);
    const reference = { mailbox: 'alice-inbox', id: 88, action: 'reply' };
    const { id } = (await alice.post('/v1/messages/drafts/submit', draft({ reference }))).body;
    // Takes the event of the first save off the listener, so that the next wait sees the event of
    // the replacement.
    await listener.next('message.created');
    const again = draft({ reference, subject: 'Lunch?', replaceDraftId: id });
    expect((await alice.post('/v1/messages/drafts/submit', again)).body.id).toBe(id);
    expect(await listener.next('message.created')).toMatchObject({
      id,
      subject: 'Lunch?',
      thread: 't_alice_58',
    });
    const answered = await alice.get('/v1/mailboxes/alice-inbox/messages/88');
    // Saving twice leaves one reference on the answered message, because the replacement kept the
    // id.
    expect(answered.body.draftReferences).toEqual([{ mailbox: 'alice-drafts', id, action: 'reply' }]);
    listener.close();
  });

  test('that was deleted cannot be replaced', async () => {
    const answer = await alice.post('/v1/messages/drafts/submit', draft({ replaceDraftId: 999 }));
    expect([answer.status, answer.body.error]).toEqual([404, 'Draft not found']);
  });
});

test('an automatic reply answers a sender once a day', async () => {
  const reply = {
    enabled: true,
    html: '<p>Away</p>',
    text: 'Away',
    subject: 'Away',
    start: null,
    end: null,
    addresses: [],
  };
  expect((await bob.send('PUT', '/v1/autoreplies', { body: reply })).status).toBe(200);
  // Two mails arrive from the same sender within the day, yet the search finds a single reply.
  await send(mail());
  await send(mail());
  await later();
  const { results } = (await alice.get('/v1/mailboxes/alice-inbox/messages?search=Away')).body;
  expect(results.map((row: { subject: string }) => row.subject)).toEqual(['Away']);
});
