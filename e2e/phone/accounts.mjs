/*
 * Adds a second account beside the one already signed in, reorders its folders and waits for a
 * message that arrives by web socket, then logs out of both accounts one after the other until the
 * form for an email address is back.
 */
import { createSockets } from './sockets.mjs';
import { visit } from './visit.mjs';

const { SECOND_LOGIN, SECOND_PASSWORD } = process.env;

await visit(
  async ({ see, tap, type, drag }, phone) => {
    await tap('Profile');
    await tap('Add new account');
    await tap('Another account');
    await type(SECOND_LOGIN, 'Email address');
    await tap('Submit');
    await see('Your password');
    await phone.wait(400);
    await type(SECOND_PASSWORD, 'Your password');
    await tap('Sign in');
    await see('News of week 20');
    await tap('Inbox, 1 unread');
    await tap('Reorganize folders');
    await drag('Move Junk', 100);
    await tap('Finish reordering');
    await tap('Back');
    // The service sends this message as soon as the application's web socket is open.
    await see('Just arrived');
    await tap('Profile');
    await tap('Log out');
    await tap('Log Out');
    // This letter belongs to the first account, so the first logout must leave that one signed in.
    await see('Key handover');
    await tap('Profile');
    await tap('Log out');
    await tap('Log Out');
    await see('Enter your email address');
  },
  { createSockets },
);
