// Run by the test beside it, in a process of its own: the system wakes the application for a message, without a screen.
import { startPhone } from './phone.mjs';

const { log } = console;
const phone = startPhone({
  bundle: process.env.BUNDLE,
  appConfig: { name: 'VorlixMail', slug: 'vorlixmail', extra: {} },
  stores: new Map(),
  appState: 'background',
  fail: log,
});
const data = { type: 'email', mailbox: 'inbox', id: '1', sender: 'Dana Fox', body: 'Lunch?' };
phone.runTask('vorlix-push', { messageId: 'm1', notification: null, data });
for (let waited = 0; phone.notifications.length === 0 && waited < 5000; waited += 10) await phone.wait(10);
for (const { title, body } of phone.notifications) log(`${title}: ${body}`);
phone.stop(0);
