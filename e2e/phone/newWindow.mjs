/*
 * Renews the window while a letter is open and expects the letter to load again, then tries going
 * back, sharing and a folder.
 */
import { visit } from './visit.mjs';

await visit(async ({ see, seePage, tap }, phone) => {
  await tap('Invoice 117');
  await seePage('everything that belongs to it');
  phone.renewWindow('vorlixmail');
  await see('Loading message');
  await seePage('everything that belongs to it');
  phone.pressBack();
  await see('Key handover');
  phone.share('content://photos.example/1');
  await see('harbour.jpg');
  phone.pressBack();
  await tap('Sent');
  await see('The code for the gate');
});
