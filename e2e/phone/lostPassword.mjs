/*
 * Restores an account with its recovery phrase, sets a new password, and signs in with that
 * password and a backup code. The environment supplies the login, the phrase and the code, and the
 * run begins signed out.
 */
import { visit } from './visit.mjs';

const { LOGIN, PHRASE, BACKUP_CODE } = process.env;
const NEW_PASSWORD = 'Valley#22';

await visit(
  async ({ see, tap, type, goOn }) => {
    await see('Enter your email address');
    await type(LOGIN);
    await goOn('Submit', 'Your password');
    await goOn('Forgot password?', 'Choose recovery method');
    await goOn('Choose', 'Account Recovery');
    await type(PHRASE);
    await goOn('Submit', 'Create a new password');
    await type(NEW_PASSWORD, 'Password');
    await type(NEW_PASSWORD, 'Confirm');
    await goOn('Set password', 'Account restored');
    await goOn('Sign in now!', 'Enter your email address');
    // The address isn't typed again, so this step relies on the field still holding it.
    await goOn('Submit', 'Your password');
    await type(NEW_PASSWORD);
    await goOn('Sign in', 'Choose authentication method');
    await tap('Backup code. One-time code saved when a security key was added');
    await goOn('Continue', 'Enter a backup code');
    await type(BACKUP_CODE);
    await goOn('Sign in', 'Backup code used');
    await tap('OK');
    await tap('Remind me later');
    await see('Inbox');
  },
  { signsIn: false },
);
