import { createPerson } from './person.mjs';
import { startPhone } from './phone.mjs';

const { BUNDLE, SERVICE, LOGIN, PASSWORD } = process.env;
const { log } = console;

/**
 * Opens the application, signs in and calls `act`. The tests run this in a new process each time, because the bundle
 * can start only once. Only failures are printed. Without a `pin` the user postpones the lock. `signsIn` is false if
 * the phone's `stores` already have an account, or if there is none yet. `wake` runs before the application has a
 * screen, and `mayFail` matches the failures that it may log.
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
