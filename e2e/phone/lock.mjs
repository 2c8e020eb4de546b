import { visit } from './visit.mjs';

const { log } = console;
const PIN = '2468';

await visit(async (person, phone) => {
  const way = ['Profile', 'Settings', 'Privacy & Security', 'PIN & Biometrics', 'Never', 'Immediately'];
  for (const step of way) await person.tap(step);
  phone.setAppState('background');
  phone.setAppState('active');
  await person.see('Enter PIN code');
  await person.enterPin(PIN);
  await person.tap('Back');
  await person.see('Blocked users');
  log('It is open again.');
}, PIN);
