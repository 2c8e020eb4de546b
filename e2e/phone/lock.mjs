import { isKnown, remember, stores } from './memory.mjs';
import { visit } from './visit.mjs';

const PIN = '2468';

/** The application locks above a page deep in the settings, and above a letter. Then the system ends it. */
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
  // The phone gives every application this much time before it ends it.
  await phone.wait(1000);
  remember();
}

/** The next start, with the data that the phone has stored. */
async function openAgain({ see, seeRest, tap, enterPin }) {
  await see('Enter PIN code');
  await enterPin(PIN);
  await tap('Drafts');
  // A tap while the folders are still moving only stops them.
  await see('In the pocket');
  await seeRest();
  await tap('In the pocket');
  await see('Send');
}

await visit(isKnown ? openAgain : lock, { stores, pin: PIN, signsIn: !isKnown });
