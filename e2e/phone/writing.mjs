/*
 * Writes an encrypted message with the help of the AI tools, sends it and takes it back. The
 * composer must return with its encryption still chosen. Then the phone's back button is pressed
 * after Attach, and the message must still be there to be sent.
 */
import { visit } from './visit.mjs';

await visit(async ({ see, tap, type, write, pressEnter }, phone) => {
  await tap('Compose');
  await write('<p>See you on Monday</p>');
  await tap('To');
  await type('bob@vorlix.example', 'To');
  await pressEnter();
  // The button to remove the address shows that Enter has turned the typed text into a recipient.
  await see('Remove bob@vorlix.example');
  await type('Lunch', 'Subject');
  await tap('Encrypt: Standard encryption');
  await tap('Encrypt by password');
  await type('Sunflower 7', 'Create password');
  await tap('Set encryption');
  await tap('AI tools');
  await tap('Help me write');
  await tap('Write your own request');
  await type('Invite Bob', 'What shall be written?');
  await tap('Generate');
  await tap('Confirm');
  await tap('Send');
  await tap('Undo');
  await see('Encrypt: Encrypt by password');
  await tap('Attach');
  phone.pressBack();
  await tap('Send');
  await see('Sending message...');
});
