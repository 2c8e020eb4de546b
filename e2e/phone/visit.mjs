import { createPerson } from './person.mjs';
import { startPhone } from './phone.mjs';

const { BUNDLE, SERVICE, LOGIN, PASSWORD } = process.env;
const { log } = console;

/**
 * Run by the tests in a process of its own, since the bundle starts once: somebody opens the application, signs in and does
 * something with it. Whatever goes wrong is printed, and nothing else. Without a PIN the lock is left for later. Nobody signs
 * in before where the phone's `stores` have an account already, or none is to be had yet. `wake` is what happens before the
 * application has a screen, and `mayFail` what it may log as a failure.
 */
export async function visit(act, { pin, signsIn = true, wake, mayFail, ...more } = {}) {
  let failures = 0;
  const fail = (text) => {
    if (mayFail?.test(text)) return;
    failures += 1;
    log(text);
  };
  const extra = { API_BASE_URL: SERVICE, IDENTITY_BASE_URL: `${SERVICE}/identity`, WS_BASE_URL: SERVICE };
  const appConfig = { name: 'VorlixMail', slug: 'vorlixmail', extra };
  const appState = wake ? 'background' : 'active';
  const phone = startPhone({ bundle: BUNDLE, appConfig, stores: new Map(), fail, appState, ...more });
  const person = createPerson(phone);
  try {
    await wake?.(person, phone);
    phone.open('vorlixmail');
    if (wake) phone.setAppState('active');
    if (signsIn) await person.signIn(LOGIN, PASSWORD, pin);
    await act(person, phone);
    await person.seeRest();
  } catch (error) {
    fail(error.message);
  }
  phone.stop(failures === 0 ? 0 : 1);
}
