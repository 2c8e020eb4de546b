/*
 * Opens a letter's PDF attachment, saves it and checks that the stored bytes begin with %PDF. The
 * walk reads the saved file from the map that it hands to `visit`.
 */
import { visit } from './visit.mjs';

const stores = new Map();

await visit(
  async ({ see, tap }) => {
    await tap('Invoice 117');
    await tap('Attachments, 7');
    await tap('Open report.pdf');
    await see('Page 1 of 2');
    await tap('Save or share PDF');
    await tap('Choose save location');
    await see('File saved');
    await tap('OK');
    const { data } = stores.get('files').get('content://documents/report.pdf');
    if (!String.fromCharCode(...data.slice(0, 5)).startsWith('%PDF'))
      throw new Error('The document is no PDF');
    await tap('Close');
  },
  { stores },
);
