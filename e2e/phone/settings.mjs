// Run by the test beside it, in a process of its own: somebody looks into all pages of the settings.
import { createPerson } from './person.mjs';
import { startPhone } from './phone.mjs';

const { BUNDLE, SERVICE, LOGIN, PASSWORD, PAGES } = process.env;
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
  await person.tap('Profile');
  await person.tap('Settings');
  for (const [page, content] of JSON.parse(PAGES)) {
    await person.tap(page);
    await person.see(content);
    await person.tap('Back');
  }
  await person.see('Settings');
} catch (error) {
  log(error.message);
}
phone.stop(0);
