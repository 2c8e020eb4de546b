/*
 * Builds the Android bundle once and then walks through the application in separate Node
 * processes, against a test service that each test starts and closes for itself. A walk gets its
 * bundle, service and user through environment variables, and passes if its process succeeds and
 * prints nothing. Where a test needs several walks, they share the service, and some also a file
 * of stored data.
 */
import { readdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { beforeAll, expect, test } from 'vitest';
import { run } from '../../scripts/run.mjs';
import { ACCOUNTS, type Login, startTestService, type TestService } from '../../service/testing/client';

const BUILD = '.build/phone';

async function buildBundle(): Promise<string> {
  rmSync(BUILD, { recursive: true, force: true });
  // The phone runs the bundle as JavaScript source in Node's `vm`, which can't read bytecode.
  const readable = ['--no-bytecode', '--no-minify'];
  const { passed, output } = await run(
    'expo',
    ['export', '--platform', 'android', ...readable, '--output-dir', BUILD],
    { EXPO_PUBLIC_LOCAL_SERVICE: '1', API_BASE_URL: '' },
  );
  if (!passed) throw new Error(output);
  const folder = join(BUILD, '_expo/static/js/android');
  // Takes the first file of the folder, whatever its name. Emptying the build folder beforehand
  // keeps an older bundle from being picked.
  return join(folder, readdirSync(folder)[0]!);
}

let bundle: string;
beforeAll(async () => {
  bundle = await buildBundle();
}, 200_000);

const LONGEST_WALK_MS = 50_000;

/** Runs a file of this folder in its own process, as this user. It prints only failures. */
async function take(service: TestService, name: string, login: Login, settings: Record<string, string> = {}) {
  const { address, password, role } = ACCOUNTS[login];
  // An account with a role signs in with its full address, any other with the bare login name.
  const user = { LOGIN: role ? address : login, PASSWORD: password };
  const walk = { BUNDLE: bundle, SERVICE: service.url, ...user, ...settings };
  // A limit of time, because an endless loop of React once blocked the process.
  const { output, passed } = await run('node', [`e2e/phone/${name}.mjs`], walk, LONGEST_WALK_MS);
  // Compares both values at once, so that a failed walk shows its output in the test report.
  expect({ output, passed }).toEqual({ output: '', passed: true });
}

async function withService(use: (service: TestService) => Promise<void>): Promise<void> {
  const service = await startTestService();
  try {
    await use(service);
  } finally {
    await service.close();
  }
}

test.each([
  ['starts, signs in and shows the mail', 'firstMail'],
  ['opens a document and saves it elsewhere', 'openedFile'],
  ['reads a letter aloud', 'readAloud'],
  ['lets a row be dragged aside, over its buttons or all the way to the trash', 'swipedRow'],
  ['goes on in another window', 'newWindow'],
  ['asks for the finger that it was told to ask for', 'finger'],
  ['encrypts a letter, helps to write it, takes it back and sends it', 'writing'],
])('the Android application %s', (_title, walk) => withService((service) => take(service, walk, 'alice')));

test('pages are unchanged after the lock, and a letter is kept when the system ends the application', () =>
  withService(async (service) => {
    const STORED = join(BUILD, 'stored.json');
    // The next test uses the same path, so each empties the file before its first walk. The two
    // walks below run one after the other, because the second needs what the first has left there.
    writeFileSync(STORED, '');
    await take(service, 'lock', 'alice', { STORED });
    await take(service, 'lock', 'alice', { STORED });
  }));

test('after a start by a share, a photo, a shortcut or a notification the application first asks for the PIN', () =>
  withService(async (service) => {
    const STORED = join(BUILD, 'stored.json');
    writeFileSync(STORED, '');
    await take(service, 'launched', 'alice', { STORED });
    const launches = ['share', 'photo', 'shortcut', 'notification'];
    // These walks run at the same time on one service and one file, so none may depend on what
    // another changes. The walk without BY has to end before they start.
    await Promise.all([
      ...launches.map((BY) => take(service, 'launched', 'alice', { STORED, BY })),
      take(service, 'woken', 'alice', { STORED }),
    ]);
  }));

test('a second account moves a folder and receives new mail, and both log out', () =>
  withService(async (service) => {
    const { password } = ACCOUNTS.bob;
    const walk = take(service, 'accounts', 'alice', { SECOND_LOGIN: 'bob', SECOND_PASSWORD: password });
    // The message is sent only once bob has an open socket, so that it arrives while the
    // application is listening.
    const isListening = async () => (await service.dev('GET', '/state?user=u_bob')).body.sockets > 0;
    const delivery = expect
      .poll(isListening, { timeout: LONGEST_WALK_MS })
      .toBe(true)
      .then(() =>
        service.dev('POST', '/messages', {
          to: ACCOUNTS.bob.address,
          from: { name: 'Dana Fox', address: 'dana@foxmail.example' },
          subject: 'Just arrived',
          text: 'Look!',
        }),
      );
    // The delivery waits for a socket that the walk opens, so both must run together. Awaiting the
    // delivery before starting the walk would only time out.
    await Promise.all([walk, delivery]);
  }));

test('a user creates an account, and replaces a lost password', () =>
  withService(async (service) => {
    await take(service, 'newAccount', 'alice');
    await take(service, 'lostPassword', 'carol', {
      PHRASE: ACCOUNTS.carol.phrase,
      BACKUP_CODE: '1111-2222',
    });
  }));

test('a letter is sent once, even if the phone changes its network meanwhile', () =>
  withService(async (service) => {
    await take(service, 'betweenNetworks', 'alice');
    const alice = await service.signedIn('alice');
    const { results } = (await alice.get('/v1/mailboxes/alice-sent/messages?search=once')).body;
    // Two results would mean that the letter went out twice, none that it was lost.
    expect(results).toHaveLength(1);
  }));

test('what falls silent on its way ends, and comes whole the next time', () =>
  withService(async (service) => {
    const INVOICE = '/v1/mailboxes/alice-inbox/messages/90';
    const alice = await service.signedIn('alice');
    // Reads the attachment's id before the rules exist, because this request for the letter could
    // otherwise use up the rule meant for the walk.
    const [report] = (await alice.get(INVOICE)).body.attachments;
    // One rule each for the letter and its attachment, both for a single request, so a second
    // attempt gets through. The $ ends the letter's path, which keeps longer paths below it from
    // matching.
    for (const path of [`${INVOICE}$`, report.id])
      await service.dev('POST', '/rules', { path, times: 1, open: true, cutAfter: 50 });
    await take(service, 'silentLine', 'alice');
  }));

// Each pair holds the entry to tap and a text that its page must show.
test.each([
  [
    'alice',
    [
      ['Account', 'Delete account'],
      ['System preferences', 'Haptic feedback'],
      ['Privacy & Security', 'Two-factor Authentication'],
      ['Active sessions', 'End all other sessions'],
      ['Addresses & Aliases', 'sales@vorlix.example'],
      ['Hide My Email', 'Shopping'],
      ['Auto-reply', 'Set up auto-reply'],
      ['Signatures', 'Manage existing signatures and create new'],
    ],
  ],
  [
    'olivia',
    [
      ['Dashboard', 'Manage users'],
      ['Domain', 'acme-lab.example'],
      ['Users', 'Noah Reed'],
      ['Billing', 'Current plan'],
      ['Security', 'Delete organization'],
    ],
  ],
] as const)('%s finds every page of the settings', (login, pages) =>
  withService(async (service) => {
    // A short address has its own icon.
    await service.dev('POST', '/records', {
      kind: 'address',
      id: 'ad_alice_sales',
      set: { addressType: 'short-alias' },
    });
    // Environment variables hold only text, so the pairs travel as JSON.
    await take(service, 'settings', login, { PAGES: JSON.stringify(pages) });
  }),
);
