/*
 * Tries twice to save a PDF attachment on the phone: the first try ends in the connection error,
 * and the second must put the whole file into the phone's storage.
 */
import { visit } from './visit.mjs';

/**
 * Handed to `visit` in place of its own new map, so the saved file can be read here.
 */
const stores = new Map();

await visit(
  async ({ see, seePage, tap, until }) => {
    await tap('Invoice 117');
    await seePage('everything that belongs to it');
    await tap('Attachments, 7');
    await tap('Save report.pdf');
    await tap('Choose save location');
    await see("Couldn't download the attachment. Check your connection and try again.");
    await tap('Save report.pdf');
    await tap('Choose save location');
    // The length is compared because a file that is still being written may already be listed.
    const isSaved = () => stores.get('files').get('content://documents/report.pdf')?.data.length === 15_700;
    await until(isSaved, 'The whole document was saved');
  },
  { stores, pace: 10, mayFail: /API Error/ },
);
