/*
 * Runs the attachment actions against a mocked device and checks what reaches the phone, the user
 * and the analytics. The functions for handing over files are replaced by mocks, while the account
 * guard, the cache and the alert queue are the real modules. Messages to the user collect in one
 * list, and a variable stands for the active account, so a test can switch accounts in the middle
 * of an action. The setup before each test restores this shared state.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * Hoisted, because the mock factories run before the imports and need this object by then. It
 * stands in for both platform modules.
 */
const device = vi.hoisted(() => ({
  showFile: vi.fn(),
  shareFile: vi.fn(),
  saveFileAs: vi.fn(),
  copyToDownloads: vi.fn(),
}));
vi.mock('@/platform/fileHandover', () => device);
vi.mock('@/platform/downloads', () => device);

import { connectAccountGuard } from '@/accounts/accountGuard';
import { analytics } from '@/analytics';
import { getCurrentAlert, resolveAlert } from '@/ui/alerts/alertQueue';
import { clearAttachmentCache } from '../cache';
import { noteAttachmentOpen, openInSystemViewer, runAttachmentAction } from './attachmentActions';
import {
  getImageViewerTriggerId,
  getViewerImages,
  toAttachmentRef,
  toMessageAttachmentContext,
} from './listItems';

const CARRIED = { mailboxId: 7, messageId: '8', attachmentId: 9, content: 'YQ==' };
/**
 * The colon in the name and the capitals and parameter in the type are there to be cleaned up: the
 * first test expects an underscore and plain application/pdf.
 */
const REF = { ...CARRIED, fileName: 'Отчёт: 5.pdf', contentType: 'Application/PDF; name="x"' };

const told: string[] = [];
/**
 * The tick marks a success, so that one list can hold both kinds of message and still tell them
 * apart.
 */
const options = {
  auth: {},
  report: { error: (text: string) => told.push(text), success: (text: string) => told.push(`✓ ${text}`) },
};
const noteDownload = vi.spyOn(analytics, 'logAttachmentDownload').mockImplementation(() => {});
let activeUserId = 'u_alice';
// The guard reads the variable at each call, so assigning to it acts as an account switch.
connectAccountGuard(() => ({ user: { activeUserId } }));

beforeEach(async () => {
  vi.clearAllMocks();
  told.length = 0;
  activeUserId = 'u_alice';
  // Clearing the mocks forgets their calls but not their answers, so a rejection set by one test
  // would otherwise reach the next.
  for (const take of Object.values(device)) take.mockResolvedValue(true);
  // The tests share one attachment, so its file must not be left over from an earlier test.
  await clearAttachmentCache();
});
afterAll(() => vi.restoreAllMocks());

test('the phone gets the file with a name and a type that it can use', async () => {
  expect(await runAttachmentAction(REF, 'downloads', options)).toBe('Saved to Downloads');
  expect(device.copyToDownloads).toHaveBeenCalledWith({
    path: expect.stringMatching(/\/secure\/7_8_9\/Отчёт_ 5\.pdf$/),
    name: 'Отчёт_ 5.pdf',
    mimeType: 'application/pdf',
  });
  expect(noteDownload).toHaveBeenCalledExactlyOnceWith({ fileType: 'pdf' });
});

// Each row holds the mode, the device function, its answer, the text told and the number of
// counted downloads. A picker closed without a choice is silent and not counted, whereas sharing
// counts whatever the answer is, unless it rejects. The copy and photos rows name shareFile just
// to fill the column, as those modes do not call it.
test.each([
  ['downloads', 'copyToDownloads', true, '✓ Saved to Downloads', 1],
  ['downloads', 'copyToDownloads', false, 'Storage permission is required to save files', 0],
  ['downloads', 'copyToDownloads', new Error('full'), "Couldn't save the file. Please try again.", 0],
  ['picker', 'saveFileAs', true, '✓ File saved', 1],
  ['picker', 'saveFileAs', false, undefined, 0],
  ['share', 'shareFile', undefined, undefined, 1],
  ['share', 'shareFile', new Error('busy'), "Couldn't save the file. Please try again.", 0],
  ['copy', 'shareFile', undefined, "Couldn't copy the image. Please try again.", 0],
  ['photos', 'shareFile', undefined, "Couldn't save the file. Please try again.", 0],
] as const)('%s that ends with %s: %s says %j', async (mode, taker, answer, text, notes) => {
  // Failures other than an AttachmentError are also written to the console.
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  if (answer instanceof Error) device[taker].mockRejectedValue(answer);
  else device[taker].mockResolvedValue(answer);
  await runAttachmentAction(REF, mode, options);
  expect(told).toEqual(text === undefined ? [] : [text]);
  expect(noteDownload).toHaveBeenCalledTimes(notes);
});

test('a late file opens neither in another account nor after the user has moved on', async () => {
  // Not awaited yet: the guard is taken for u_alice at once, and the account changes before the
  // file is ready.
  const shared = runAttachmentAction(REF, 'share', options);
  activeUserId = 'u_bob';
  await shared;
  await openInSystemViewer(REF, { ...options, isWanted: () => false });
  // Another id keeps this broken content apart from the file already fetched for attachment 9.
  const broken = { ...REF, attachmentId: 10, content: '?' };
  await openInSystemViewer(broken, { ...options, isWanted: () => false });
  expect([device.shareFile.mock.calls, device.showFile.mock.calls, told]).toEqual([[], [], []]);

  // The same failure is told when the file is still wanted, which shows that the silence above
  // came from isWanted.
  await openInSystemViewer(broken, { ...options, isWanted: () => true });
  expect(told).toEqual(["Couldn't save the attachment on this device."]);
});

test('a file that no viewer accepts can be saved or shared', async () => {
  device.showFile.mockRejectedValue(new Error('No app'));
  // Left running, so that the second call finds the file busy and returns without opening
  // anything.
  const opening = openInSystemViewer(REF, { ...options, isWanted: () => true });
  // The second tap of an impatient user.
  await openInSystemViewer(REF, { ...options, isWanted: () => true });
  expect(device.showFile).not.toHaveBeenCalled();
  await opening;
  const alert = getCurrentAlert();
  // Closes the first alert, so that the last check can show that the second tap queued none.
  resolveAlert(alert?.id ?? 0);
  expect([alert?.title, alert?.buttons.map(({ text }) => text)]).toEqual([
    REF.fileName,
    ['Cancel', 'Save to Downloads', 'Choose save location', 'Share…'],
  ]);
  expect(getCurrentAlert()).toBeUndefined();
});

// A name without a dot counts as its own ending, and an empty ending falls back to unknown.
test.each([
  ['Report.PDF', 'pdf'],
  ['README', 'readme'],
  ['notes.', 'unknown'],
])('opening %s is counted as %s', (fileName, fileType) => {
  const noteOpen = vi.spyOn(analytics, 'logAttachmentOpen').mockImplementation(() => {});
  noteAttachmentOpen({ ...REF, fileName });
  expect(noteOpen).toHaveBeenCalledWith({ fileType });
});

test('a message lists its files, and its pictures are pages', () => {
  const context = toMessageAttachmentContext({
    id: 8,
    mailbox: 'box',
    attachments: [
      { id: 1, filename: 'a.png', size: 2048, contentType: 'image/png' },
      { id: 2, filename: 'b.pdf', size: 0 },
      { id: 3, contentType: 'image/jpeg', content: 'YQ==' },
    ],
  });
  // Skips the PDF, which is listed but is no page. The nameless file counts as a picture through
  // its content type.
  const [picture, , nameless] = context.attachments;
  expect(picture).toMatchObject({ fileName: 'a.png', filename: 'a.png', fileSize: '2 KB' });
  // The missing size is undefined in the result, which toEqual ignores.
  expect(toAttachmentRef(context, nameless!)).toEqual({
    mailboxId: 'box',
    messageId: '8',
    attachmentId: 3,
    fileName: 'attachment',
    contentType: 'image/jpeg',
    content: 'YQ==',
  });
  expect(getViewerImages(context.attachments)).toEqual([picture, nameless]);
  expect(getImageViewerTriggerId(context)).toBe('attachment-viewer:box/8');
  expect(toMessageAttachmentContext({ id: 8, mailbox: 1 }).attachments).toEqual([]);
});
