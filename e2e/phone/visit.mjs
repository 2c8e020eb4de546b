import { createPerson } from './person.mjs';
import { startPhone } from './phone.mjs';

const { BUNDLE, SERVICE, LOGIN, PASSWORD } = process.env;
const { log } = console;

/**
 * Run by the tests in a process of its own: somebody opens the application, signs in and does something with it. Whatever
 * goes wrong is printed. Without a PIN the lock is left for later.
 */
export async function visit(act, pin) {
  const extra = { API_BASE_URL: SERVICE, IDENTITY_BASE_URL: `${SERVICE}/identity`, WS_BASE_URL: SERVICE };
  const appConfig = { name: 'VorlixMail', slug: 'vorlixmail', extra };
  const phone = startPhone({ bundle: BUNDLE, appConfig, stores: new Map(), fail: log });
  const person = createPerson(phone);
  try {
    phone.open('vorlixmail');
    await person.signIn(LOGIN, PASSWORD, pin);
    await act(person, phone);
  } catch (error) {
    log(error.message);
  }
  phone.stop(0);
}
