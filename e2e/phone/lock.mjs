// Run by the test beside it, in a process of its own: the lock comes over a page that lies deep in the settings.
import { createPerson } from './person.mjs';
import { startPhone } from './phone.mjs';

const { BUNDLE, SERVICE, LOGIN, PASSWORD } = process.env;
const extra = { API_BASE_URL: SERVICE, IDENTITY_BASE_URL: `${SERVICE}/identity`, WS_BASE_URL: SERVICE };

const { log } = console;
const phone = startPhone({
  bundle: BUNDLE,
  appConfig: { name: 'VorlixMail', slug: 'vorlixmail', extra },
  stores: new Map(),
  fail: log,
});
const person = createPerson(phone);
const PIN = '2468';
try {
  phone.open('vorlixmail');
  await person.signIn(LOGIN, PASSWORD, PIN);
  const way = ['Profile', 'Settings', 'Privacy & Security', 'PIN & Biometrics', 'Never', 'Immediately'];
  for (const step of way) await person.tap(step);
  phone.setAppState('background');
  phone.setAppState('active');
  await person.see('Enter PIN code');
  await person.enterPin(PIN);
  await person.tap('Back');
  await person.see('Blocked users');
  log('It is open again.');
} catch (error) {
  log(error.message);
}
phone.stop(0);
