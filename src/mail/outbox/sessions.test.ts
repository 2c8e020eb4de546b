/*
 * Runs the outbox against a local service and checks what becomes of a letter when the session
 * fails, for a moment or for good. Rules make the service refuse certain requests, and the desk's
 * time is then moved forward by hand. A separate client counts the drafts, so the checks rest on
 * what the service has stored and not on what the outbox reports.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * Static imports are hoisted above ordinary code. `vi.hoisted` runs before them, so the service is
 * up when the modules below are loaded, and the helper has to be imported dynamically.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { userActions } from '@/accounts/authSlice';
import { eventually } from '@/api/testing/mailSession';
import type { MessageRow } from '@/mail/records';
import { ACCOUNTS, type TestClient } from '../../../service/testing/client';
import { type Desk, openDesk } from './testing/desk';
import type { ComposerForm } from './types';

afterAll(() => service.close());

const LETTER = {
  to: [{ address: ACCOUNTS.bob.address, name: 'Bob', valid: true }],
  subject: 'Lunch',
  html: '<p>At noon?</p>',
};
/**
 * A rule applies once unless the wish brings its own `times`.
 */
const rule = (wish: object) => service.dev('POST', '/rules', { times: 1, ...wish });

let reader: TestClient;
let desk: Desk;
beforeEach(async () => {
  for (const level of ['warn', 'error', 'debug'] as const)
    vi.spyOn(console, level).mockImplementation(() => {});
  desk = await openDesk(service);
  reader = await service.signedIn('alice');
});

async function countDrafts(): Promise<number> {
  // Counts by subject, so other drafts in the mailbox don't matter.
  const { results } = (await reader.get('/v1/mailboxes/alice-drafts/messages')).body;
  return results.filter(({ subject }: MessageRow) => subject === 'Lunch').length;
}

const signIn = (login: 'alice') => {
  const { name, address, encryptedSeedPhrase } = ACCOUNTS[login];
  const userId = `u_${login}`;
  desk.store.dispatch(
    userActions.registerAuthSession({
      userId,
      fullName: name,
      mainAddress: address,
      encryptedSeedPhrase,
      accessToken: `legacy-${userId}`,
    }),
  );
};

// The first save is refused with 401, and the renewal of the session with 503, once each. The
// letter has to stay in the outbox until a later save succeeds.
test('a letter that is closed while the session can’t be renewed for a moment shows in Drafts, and is saved again later', async () => {
  await rule({ path: 'auth/refresh', status: 503 });
  await rule({ path: 'drafts/submit', status: 401 });
  desk.compose(LETTER).close();
  await service.finishRequests();
  expect(desk.outbox.rows.get()).toHaveLength(1);
  await eventually(async () => {
    desk.pass(5000);
    expect(await countDrafts()).toBe(1);
  });
  await desk.finish();
  expect([desk.outbox.rows.get(), desk.said]).toEqual([[], []]);
});

const SEALED: Pick<ComposerForm, 'encryption'> = {
  encryption: {
    encryptionType: 'Vorlix encryption',
    v2vPassword: ACCOUNTS.alice.password,
    isLocked: false,
    isSecureModeEnabled: true,
    passwordSettings: null,
  },
};

test.each([
  ['while Send prepares the letter', SEALED],
  ['while the letter is being sent', {}],
])(
  'when the session ends %s, the user is told after the next sign-in that it was not sent',
  async (_when, more) => {
    await rule({ path: '^/v1/', status: 401, times: 100 });
    const screen = desk.compose({ ...LETTER, ...more });
    await screen.send();
    await eventually(async () => {
      desk.pass(1000);
      expect(desk.store.getState().user.activeUserId).not.toBe('u_alice');
    });
    // When the session has ended, its screens close.
    screen.close();
    await desk.finish();
    // Empties the list in place, so that what was said before the sign-in can be told from what is
    // said after it.
    const heard = desk.said.splice(0);
    // Refusals that are left over would also stop the save after the sign-in.
    await service.dev('DELETE', '/rules');
    signIn('alice');
    desk.isLockBeingSetUp = true;
    const stop = desk.outbox.lookAfterLetters();
    await eventually(async () => {
      desk.pass(5000);
      expect(await countDrafts()).toBe(1);
    });
    // A notice would cover the keys for the new PIN.
    expect(desk.said).toEqual([]);
    desk.isLockBeingSetUp = false;
    await desk.finish();
    stop();
    expect([heard, desk.said]).toEqual([[], ["Your message wasn't sent. It is in Drafts."]]);
  },
);
