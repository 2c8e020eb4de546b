/*
 * Times reading all cached pages of one user, against parsing the same pages from JSON.
 */
import { folderColdStartCache } from '@/mail/folders/folderColdStartCache';
import { besideParsing, createRows } from '../besideParsing';
import type { Line } from '../measure';

export const line: Line = {
  title: 'Reading the cold-start cache at its largest',
  async measure() {
    // Twelve folders of 80 rows make 960 rows. Each folder needs its own name, as the pages are
    // stored by user and folder.
    for (let folder = 0; folder < 12; folder++) {
      const mailbox = `folder-${folder}`;
      folderColdStartCache.putPage('u_alice', mailbox, '', { total: 80, results: createRows(80, mailbox) });
    }
    return besideParsing(folderColdStartCache.getPages('u_alice'), () =>
      folderColdStartCache.getPages('u_alice'),
    );
  },
};
