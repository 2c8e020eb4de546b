/*
 * Sends a letter with a photo while `loseAnswer` is set for the submit request, and expects the
 * application to report it as sent and to delete its copy of the photo.
 */
import { loseAnswer } from './http.mjs';
import { visit } from './visit.mjs';

const stores = new Map();

await visit(
  async ({ see, tap, type, write, pressEnter, until }) => {
    await tap('Compose');
    await write('<p>See you on Monday</p>');
    await tap('To');
    await type('bob@vorlix.example', 'To');
    await pressEnter();
    await see('Remove bob@vorlix.example');
    await type('Only once', 'Subject');
    await tap('Attach');
    await tap('Photo library');
    await see('boat.jpg');
    loseAnswer(/\/messages\/submit$/);
    await tap('Send');
    await see('Message sent');
    // The image picker in `expoModules.mjs` stores the photo under this path.
    const isPhotoGone = () => !stores.get('files').has('/caches/ImagePicker/boat.jpg');
    await until(isPhotoGone, 'The copy of the photo went with the letter');
  },
  { stores, mayFail: /API Error/ },
);
