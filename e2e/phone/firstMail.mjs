// Run by the test beside it, in a process of its own: a phone on which somebody signs in and looks at the mail.
import { createPerson } from './person.mjs';
import { startPhone } from './phone.mjs';

const { BUNDLE, SERVICE, LOGIN, PASSWORD } = process.env;
const extra = { API_BASE_URL: SERVICE, IDENTITY_BASE_URL: `${SERVICE}/identity`, WS_BASE_URL: SERVICE };

let failures = 0;
const { log } = console;
const phone = startPhone({
  bundle: BUNDLE,
  appConfig: { name: 'VorlixMail', slug: 'vorlixmail', extra },
  stores: new Map(),
  fail(text) {
    failures += 1;
    log(text);
  },
});
const person = createPerson(phone);
try {
  phone.open('vorlixmail');
  await person.signIn(LOGIN, PASSWORD);
  await person.see('Key handover');
  await person.tap('Invoice 117');
  await person.seePage('everything that belongs to it');
  await person.tap('Back');
  await person.tap('Booking X7K2QP');
  await person.see('Oslo to Berlin');
  await person.tap('Back');
  // Its page is moved by the animation thread.
  await person.tap('Sent');
  await person.see('The code for the gate');
  phone.share('content://photos.example/1');
  await person.see('harbour.jpg');
  log('The mail is there.');
} catch (error) {
  failures += 1;
  log(error.message);
}
phone.stop(failures === 0 ? 0 : 1);
