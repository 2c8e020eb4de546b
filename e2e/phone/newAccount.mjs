/*
 * Creates an account from the sign-up form to the inbox, with a recovery address and a PIN. On the
 * way it checks that the list of recent applications hides the application while the phrase is
 * shown, and no longer afterwards.
 */
import { text } from 'node:stream/consumers';
import { send } from './http.mjs';
import { visit } from './visit.mjs';

const { SERVICE } = process.env;

async function readMailedCode(login) {
  // The empty Map keeps this request apart from the application's cookies: it sends none of them
  // and changes none.
  const { answer } = send(`${SERVICE}/dev/codes?login=${login}`, { method: 'GET', cookies: new Map() });
  return JSON.parse(await text(await answer)).code;
}

await visit(
  async ({ see, type, goOn, enterPin }, phone) => {
    await see('Enter your email address');
    await goOn('Sign up', 'Please set the basic information');
    await type('Nora Field', 'Name');
    await goOn('Submit', 'You can use letters, numbers and periods');
    await type('Nora.Field', 'Your mail address');
    await goOn('Submit', 'Create a strong password');
    await type('Meadow#1', 'Password');
    await type('Meadow#1', 'Confirm');
    await goOn('Continue', 'Seed Phrase is your key');
    await goOn("I understand Seed Phrase's importance", 'Save your Seed Phrase');
    // This has to run before the next tap, while the phrase is still on the screen.
    if (phone.isSeenInRecents()) throw new Error('The list of recent applications shows the phrase.');
    await goOn('Download & Proceed', 'Success');
    await goOn('OK', 'Add recovery email');
    if (!phone.isSeenInRecents()) throw new Error('The application stays hidden without a phrase or a PIN.');
    await type('nora@backup.example', 'Recovery email');
    await goOn('Next', 'Verify recovery email');
    // The login is in lower case here, although the form received "Nora.Field".
    await type(await readMailedCode('nora.field'), 'Code of 6 digits');
    await see('Welcome to Vorlix Mail!');
    await goOn('Sign in Now', 'Create a PIN code to access the app');
    await enterPin('2468');
    await see('Enter a PIN code one more time');
    await enterPin('2468');
    await see('Inbox');
  },
  { signsIn: false },
);
