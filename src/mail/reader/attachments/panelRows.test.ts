/*
 * Checks the rows built for the attachments panel: the line below a file's name, the headings, and
 * the thumbnails of downloaded pictures. The rows are computed from plain groups plus the download
 * states in `fileStates`, which the tests share. The last test puts a real entry there, under
 * message 3, which the other tests don't use.
 */
import { expect, test } from 'vitest';
import { toAttachmentListItems } from '@/attachments/actions/listItems';
import { ensureAttachmentFile, fileStates } from '@/attachments/cache';
import type { ThreadAttachmentGroup } from './attachmentGroups';
import { buildPanelRows, getFileMeta } from './panelRows';

const group = (messageId: string, names: string[], more = {}): ThreadAttachmentGroup => ({
  key: `in:${messageId}`,
  mailboxId: 'in',
  messageId,
  senderName: 'Mira',
  date: '',
  isCurrent: true,
  loading: false,
  attachments: toAttachmentListItems(names.map((filename) => ({ id: filename, filename, size: 3000 }))),
  ...more,
});

// The fixture's 3000 bytes read as 2.9 KB (3000 / 1024), and half of them, 1500, as 1.5 KB. Of
// "a.tar.gz" only the last extension is shown.
test.each([
  [{ state: 'idle' }, 'GZ · 2.9 KB'],
  [{ state: 'downloading', progress: 0.5 }, '1.5 KB / 2.9 KB'],
  [{ state: 'downloading', progress: null }, 'Downloading…'],
  [{ state: 'error', message: 'No network' }, 'Failed · tap to retry'],
] as const)('a file that is %o reads "%s"', (status, text) =>
  expect(getFileMeta(group('1', ['a.tar.gz']).attachments[0]!, status)).toBe(text),
);

test('headings name the sender of the files only in a thread', () => {
  const own = group('1', ['a.txt']);
  const ids = (groups: ThreadAttachmentGroup[], isThread = false) =>
    buildPanelRows(groups, isThread, fileStates.get()).map(({ id }) => id);
  expect(ids([own])).toEqual(['in:1:a.txt']);
  expect(ids([own], true)).toEqual(['section:in:1', 'in:1:a.txt']);
  // A lone group that isn't the open message gets a heading even outside a thread, or the user
  // couldn't tell whose files are loading.
  const other = group('2', [], { isCurrent: false, loading: true });
  expect(ids([other])).toEqual(['section:in:2', 'loading:in:2']);
});

test('a downloaded picture has a thumbnail, which opens the viewer at that picture', async () => {
  const files = group('3', ['a.txt', 'b.png', 'c #1.png']);
  const source = { mailboxId: 'in', messageId: '3', attachmentId: 'c #1.png', fileName: 'c #1.png' };
  await ensureAttachmentFile({ ...source, content: 'YQ==' }, {});
  // The text file isn't a picture and "b.png" isn't downloaded, so neither has a trigger. "b.png"
  // still takes place 0 in the viewer, which puts "c #1.png" at index 1.
  expect(
    buildPanelRows([files], false, fileStates.get()).map(
      (row) => 'viewerTrigger' in row && row.viewerTrigger,
    ),
  ).toEqual([false, false, { id: 'attachment-viewer:in/3', index: 1 }]);
  // The space and the "#" must be escaped in the address; a bare "#" would begin a fragment and
  // cut the path short.
  expect(buildPanelRows([files], false, fileStates.get())[2]).toMatchObject({
    thumbnailUri: expect.stringMatching(/^file:.*c%20%231\.png$/),
  });
});
