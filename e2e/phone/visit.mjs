import { createPerson } from './person.mjs';
import { startPhone } from './phone.mjs';

const { BUNDLE, SERVICE, LOGIN, PASSWORD } = process.env;
const { log } = console;

/**
 * Run by the tests in a process of its own, since the bundle starts once: somebody opens the application, signs in and does
 * something with it. Whatever goes wrong is printed, and nothing else. Without a PIN the lock is left for later. Nobody signs
 * in before where the phone's `stores` have an account already, or none is to be had yet.
 */
export async function visit(act, { pin, signsIn = true, ...more } = {}) {
  let failures = 0;
  const fail = (text) => {
    failures += 1;
    log(text);
  };
  const extra = { API_BASE_URL: SERVICE, IDENTITY_BASE_URL: `${SERVICE}/identity`, WS_BASE_URL: SERVICE };
  const appConfig = { name: 'VorlixMail', slug: 'vorlixmail', extra };
  const phone = startPhone({ bundle: BUNDLE, appConfig, stores: new Map(), fail, ...more });
  const person = createPerson(phone);
  try {
    phone.open('vorlixmail');
    if (signsIn) await person.signIn(LOGIN, PASSWORD, pin);
    await act(person, phone);
    await person.seeRest();
  } catch (error) {
    fail(error.message);
  }
  phone.stop(failures === 0 ? 0 : 1);
}
