// Run by the test beside it, in a process of its own: somebody drags rows of the inbox aside.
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
try {
  phone.open('vorlixmail');
  await person.signIn(LOGIN, PASSWORD);
  await person.swipeLeft('Invoice 117', 120);
  await person.see('More options');
  await person.swipeLeft('Booking X7K2QP', 340);
  await person.see('Moved to Trash');
} catch (error) {
  log(error.message);
}
phone.stop(0);
