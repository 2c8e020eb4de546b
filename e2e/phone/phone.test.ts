import { readdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { beforeAll, expect, test } from 'vitest';
import { run } from '../../scripts/run.mjs';
import { startService } from '../../service/server';
import { ACCOUNTS } from '../../service/testing/client';

const BUILD = '.build/phone';

async function buildBundle(): Promise<string> {
  rmSync(BUILD, { recursive: true, force: true });
  const readable = ['--no-bytecode', '--no-minify'];
  const { passed, output } = await run(
    'expo',
    ['export', '--platform', 'android', ...readable, '--output-dir', BUILD],
    { EXPO_PUBLIC_LOCAL_SERVICE: '1', API_BASE_URL: '' },
  );
  if (!passed) throw new Error(output);
  const folder = join(BUILD, '_expo/static/js/android');
  return join(folder, readdirSync(folder)[0]!);
}

let bundle: string;
beforeAll(async () => {
  bundle = await buildBundle();
}, 200_000);

test('the Android application starts, signs in and shows the mail', { timeout: 60_000 }, async () => {
  const service = await startService();
  try {
    const { output } = await run('node', ['e2e/phone/firstMail.mjs'], {
      BUNDLE: bundle,
      SERVICE: service.url,
      LOGIN: 'alice',
      PASSWORD: ACCOUNTS.alice.password,
    });
    expect(output).toBe('The mail is there.\n');
  } finally {
    await service.close();
  }
});

test('a row is dragged aside, over its buttons or all the way to the trash', async () => {
  const service = await startService();
  try {
    const { output } = await run('node', ['e2e/phone/swipedRow.mjs'], {
      BUNDLE: bundle,
      SERVICE: service.url,
      LOGIN: 'alice',
      PASSWORD: ACCOUNTS.alice.password,
    });
    expect(output).toBe('');
  } finally {
    await service.close();
  }
});

test('the lock comes over a deep page, and leaves it as it was', async () => {
  const service = await startService();
  try {
    const settings = {
      BUNDLE: bundle,
      SERVICE: service.url,
      LOGIN: 'alice',
      PASSWORD: ACCOUNTS.alice.password,
    };
    // React once went on for ever there, and let nothing else in.
    const { output } = await run('node', ['e2e/phone/lock.mjs'], settings, 50_000);
    expect(output).toBe('It is open again.\n');
  } finally {
    await service.close();
  }
});

test('a message is shown while the application is closed', async () => {
  const { output } = await run('node', ['e2e/phone/closedApplication.mjs'], { BUNDLE: bundle });
  expect(output).toBe('Dana Fox: Lunch?\n');
});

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
] as const)('%s finds every page of the settings', async (login, pages) => {
  const service = await startService();
  const { address, password } = ACCOUNTS[login];
  try {
    const { output } = await run('node', ['e2e/phone/settings.mjs'], {
      BUNDLE: bundle,
      SERVICE: service.url,
      LOGIN: address,
      PASSWORD: password,
      PAGES: JSON.stringify(pages),
    });
    expect(output).toBe('');
  } finally {
    await service.close();
  }
});
