/*
 * Runs letters from a composer desk against a local service, through a network that can be told to
 * repeat a matching request. Each test begins with its own desk and network, but the service is
 * shared and closed after the last test. The tests compare what the user is told with what Alice's
 * folders hold afterwards, so a duplicate shows up as a second message there.
 */
import { afterAll, expect, onTestFinished, test, vi } from 'vitest';

/**
 * `vi.hoisted` runs before the static imports, so the service is there when the modules below
 * load. That is why its own module is imported dynamically inside.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import type { FullMessage } from '@/mail/records';
import { createDice } from '@/testing/dice';
import { ACCOUNTS } from '../../../service/testing/client';
import { openDesk } from './testing/desk';
import { createStandingNetwork } from './testing/network';

/** In a browser, the network itself repeats a request whose answer broke off. */

const BOB = { address: ACCOUNTS.bob.address, name: ACCOUNTS.bob.name, valid: true };
const LETTER = { to: [BOB], subject: 'Picnic', html: '<p>At noon?</p>' };

afterAll(() => service.close());

/**
 * The dice get a fixed seed. The network passes announced rows to the outbox, as `followCopies`
 * needs them to notice a second copy.
 */
async function begin() {
  vi.spyOn(console, 'debug').mockImplementation(() => {});
  const desk = await openDesk(service);
  const alice = await service.signedIn('alice');
  const log: string[] = [];
  const network = createStandingNetwork(createDice(1), log, (row) => desk.outbox.followCopies(row));
  onTestFinished(network.remove);
  return {
    desk,
    log,
    network,
    finish: () => network.finish([desk]),
    read: async (folder: string): Promise<FullMessage[]> =>
      (await alice.get(`/v1/mailboxes/alice-${folder}/messages?search=Picnic`)).body.results,
  };
}

test('a letter that was sent twice arrives once, and opens from “Message sent”', async () => {
  const { desk, network, finish, read } = await begin();
  network.trouble(/messages\/submit$/, 'repeated');
  void desk.compose(LETTER).send();
  await finish();
  const sent = await read('sent');
  expect([desk.said, sent.length, await read('drafts')]).toEqual([['Message sent'], 1, []]);
  desk.view();
  expect(desk.opened).toEqual([expect.objectContaining({ emailId: String(sent[0]!.id) })]);
});

test('Undo says that a letter was sent already if the network has sent it twice', async () => {
  const { desk, network, read, finish, log } = await begin();
  network.trouble(/messages\/submit$/, 'repeated');
  void desk.compose(LETTER).send();
  // Undo has to be pressed after a cancel request was already answered with 200, so the loop
  // advances the network, or passes 100 on the desk if nothing advanced, until the log shows that
  // answer.
  while (!log.some((line) => /cancel 200/.test(line))) {
    await network.settle();
    if (!(await network.advance())) desk.pass(100);
  }
  desk.undo();
  await finish();
  expect([desk.said, (await read('sent')).length, await read('drafts')]).toEqual([
    ['Message already sent'],
    1,
    [],
  ]);
});

test('a draft whose first save was repeated is stored once', async () => {
  const { desk, network, finish, read } = await begin();
  network.trouble(/drafts\/submit$/, 'repeated');
  const screen = desk.compose(LETTER);
  await finish();
  expect(await read('drafts')).toHaveLength(1);
  screen.change({ html: '<p>At one?</p>' });
  screen.close();
  await finish();
  // One entry with the new text shows that the second save replaced the stored draft and added
  // none.
  expect(await read('drafts')).toEqual([expect.objectContaining({ intro: 'At one?' })]);
});

test('without a repetition, nothing is searched for', async () => {
  const { desk, finish, log } = await begin();
  void desk.compose(LETTER).send();
  await finish();
  expect(log.filter((line) => /sent\/messages|cancel/.test(line))).toEqual([]);
});
