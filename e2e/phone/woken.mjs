/*
 * Follows notifications through an application that starts in the background, without a screen.
 * `wake` delivers a code, copies it with the notification's button, and then presses the
 * notification of a second message. After that `visit` opens the application, which must ask for
 * the PIN and lead to the pressed message.
 */
import { stores } from './memory.mjs';
import { visit } from './visit.mjs';

const mail = { type: 'email', mailbox: 'alice-inbox', id: '90', userId: 'u_alice', sender: 'Dana Fox' };

/** Messages arrive while the application is closed. The system starts it for them without a screen. */
async function wake({ until }, { notifications, getClipboard }) {
  // Returns a function, because `until` has to look at the list again and again.
  const isListed = (text) => () => notifications.list().includes(`Dana Fox: ${text}`);
  notifications.deliver('m1', { ...mail, id: '91', body: 'Your verification code is 482913' });
  await until(isListed('Your verification code is 482913'), 'The code in the list of notifications');
  notifications.pressButton('Dana Fox', 'Copy code 482913');
  await until(() => getClipboard() === '482913', 'The code on the clipboard');
  // `press` below finds a notification by its sender alone, so the first one has to be gone by
  // then.
  await until(() => notifications.list().length === 0, 'An empty list of notifications');
  // This message keeps the id 90 of `mail`, while the others replace it, so the page that opens
  // after the PIN has to be that of message 90.
  notifications.deliver('m2', { ...mail, body: 'Lunch?' });
  await until(isListed('Lunch?'), 'The question in the list of notifications');
  notifications.press('Dana Fox');
}

/** The notification opens the application in the process that the messages have started. */
await visit(
  async ({ see, seePage, enterPin, until }, phone) => {
    await see('Enter PIN code');
    await enterPin('2468');
    await seePage('everything that belongs to it');
    phone.setAppState('background');
    phone.notifications.deliver('m3', { ...mail, id: '92', body: 'Or dinner?' });
    await until(
      () => phone.notifications.list().includes('Dana Fox: Or dinner?'),
      'The next message in the list',
    );
  },
  { stores, signsIn: false, wake },
);
