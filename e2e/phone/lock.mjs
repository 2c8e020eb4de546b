import { readFileSync, writeFileSync } from 'node:fs';
import { visit } from './visit.mjs';

const { STORED } = process.env;
const PIN = '2468';
const stores = new Map();

/** The lock comes over a page that lies deep in the settings, and over a letter. Then the system ends the application. */
async function lock({ see, tap, type, write, enterPin }, phone) {
  const way = ['Profile', 'Settings', 'Privacy & Security', 'PIN & Biometrics', 'Never', 'Immediately'];
  for (const step of way) await tap(step);
  phone.setAppState('background');
  phone.setAppState('active');
  await see('Enter PIN code');
  await enterPin(PIN);
  await tap('Back');
  await see('Blocked users');
  await tap('Back');
  await tap('Back');
  await tap('Compose');
  await write('<p>Not yet sent</p>');
  await type('In the pocket', 'Subject');
  phone.setAppState('background');
  // So much time every application has.
  await phone.wait(1000);
  writeFileSync(STORED, JSON.stringify([...stores].map(([name, values]) => [name, [...values]])));
}

/** The next start, with what the phone has stored. */
async function openAgain({ see, seeRest, tap, enterPin }) {
  await see('Enter PIN code');
  await enterPin(PIN);
  await tap('Drafts');
  // While folders pass by, a tap only stops them.
  await see('In the pocket');
  await seeRest();
  await tap('In the pocket');
  await see('Send');
}

const stored = readFileSync(STORED, 'utf8');
for (const [name, values] of stored ? JSON.parse(stored) : []) stores.set(name, new Map(values));
await visit(stored ? openAgain : lock, { stores, pin: PIN, isKnown: !!stored });
