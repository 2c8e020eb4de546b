/*
 * Runs the attachment cache against a local service and a real folder. Each test starts with an
 * empty cache, a reset service and Alice signed in, and takes its attachments from one message.
 * Rules given to the service delay, cut or refuse its answers, which lets a test act in the middle
 * of a download. The results are read from three places: the status of an attachment, the files in
 * the folder and the service's request log. Since all tests share one cache and one service, they
 * can't run side by side.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest';

/**
 * Vitest runs this before the static imports, so the service is up when the modules under test
 * load. For the same reason its starter has to be imported dynamically here.
 */
const service = await vi.hoisted(async () => {
  const { startLocalService } = await import('@/api/testing/localService');
  return startLocalService();
});

import { type AccountDeparture, announceDeparture } from '@/accounts/accountDeparture';
import { keepCookies } from '@/api/testing/keepCookies';
import { fileSystem } from '@/platform/fileSystem';
import { AttachmentError } from '../attachmentError';
import type { AttachmentAuth, AttachmentRef } from '../types';
import {
  cancelAttachmentDownload,
  clearAttachmentCache,
  ensureAttachmentFile,
  forgetAttachmentsWithDevice,
  getAttachmentKey,
  getAttachmentStatus,
  getReadyAttachmentFile,
  isAttachmentBusy,
  leaveAttachmentDownload,
  prefetchAttachmentFile,
  pruneAttachmentCache,
  releaseSecureAttachments,
} from '.';
import { fileStates } from './statuses';

const forgetCookies = keepCookies();
const ROOT = `${fileSystem.CachesDirectoryPath}/attachments`;
const DAY_MS = 86_400_000;

let alice: AttachmentAuth;
/** The seven files of one message, by name. */
let files: Map<string, AttachmentRef>;
const find = (name: string) => files.get(name)!;

beforeEach(async () => {
  // Mocks go first, so that the cleaning below works with the real clock and file system. Clearing
  // the cache then stops downloads left by the previous test before the service is reset.
  vi.restoreAllMocks();
  await clearAttachmentCache();
  await service.reset();
  const client = service.client();
  await client.signIn('alice');
  alice = { activeUserId: client.userId };
  const { body } = await client.get('/v1/mailboxes/alice-inbox/messages/90');
  files = new Map(
    body.attachments.map(({ id, filename, size, contentType }: Record<string, string | number>) => [
      filename,
      { mailboxId: 'alice-inbox', messageId: 90, attachmentId: id, fileName: filename, size, contentType },
    ]),
  );
});
afterAll(async () => {
  forgetCookies();
  await service.close();
});

/**
 * The returned id lets a test delete this one rule later. A path in `wish` replaces the default.
 */
const rule = async (wish: object) =>
  (await service.dev('POST', '/rules', { path: '/attachments/', ...wish })).body.id as string;
const countRequests = async (part: string) =>
  (await service.log()).filter((line) => line.includes(part)).length;
/**
 * The count must match exactly, so one request too many fails as surely as one too few.
 */
const untilRequested = (count: number) =>
  vi.waitFor(async () => expect(await countRequests('/attachments/')).toBe(count));
const statusOf = (ref: AttachmentRef) => getAttachmentStatus(getAttachmentKey(ref));
const isFailure = (code: string) => expect.objectContaining({ name: 'AttachmentError', code });

/** All files in the cache's folder, by their paths in it. */
async function listFiles(folder = ROOT): Promise<string[]> {
  // A missing folder lists as empty, which is why a cleared cache compares equal to an empty list.
  const entries = await fileSystem.readDir(folder).catch(() => []);
  const below = await Promise.all(
    entries.map((entry) =>
      entry.isDirectory() ? listFiles(entry.path) : [entry.path.slice(ROOT.length + 1)],
    ),
  );
  return below.flat();
}

function followStates(ref: AttachmentRef): unknown[] {
  const seen: unknown[] = [];
  fileStates.listen(() => {
    const status = statusOf(ref);
    // Listeners may also be called for other attachments, so a status is recorded only when it is
    // a different object from the last one.
    if (seen.at(-1) !== status) seen.push(status);
  });
  return seen;
}

test('simultaneous requests share one download, and later ones find the file', async () => {
  const ref = find('Счёт #5 50%.pdf');
  const seen = followStates(ref);
  const first = ensureAttachmentFile(ref, alice);
  // The same promise is returned even though this call carries no account: the download that is
  // under way counts, not the credentials.
  expect(ensureAttachmentFile(ref, {})).toBe(first);
  const file = await first;
  expect(file).toEqual({
    path: expect.stringMatching(/\/alice-inbox_90_[\w.-]+\/Счёт #5 50%\.pdf$/),
    fileName: ref.fileName,
    mimeType: 'application/pdf',
  });
  expect((await fileSystem.stat(file.path)).size).toBe(8192);
  expect(seen[0]).toEqual({ state: 'downloading', progress: 0 });
  expect(seen.at(-1)).toEqual({ state: 'ready' });
  expect(isAttachmentBusy(getAttachmentKey(ref))).toBe(false);
  expect(getReadyAttachmentFile(getAttachmentKey(ref))).toEqual(file);

  await ensureAttachmentFile(ref, alice);
  expect(await countRequests('/attachments/')).toBe(1);

  // An emptied file no longer has the 8192 bytes of its record, so the next request must download
  // it again instead of trusting the ready status.
  await fileSystem.writeFile(file.path, '', 'utf8');
  await ensureAttachmentFile(ref, alice);
  expect((await fileSystem.stat(file.path)).size).toBe(8192);
});

test('downloads stay while other accounts remain, and are deleted with the last one in each window', async () => {
  forgetAttachmentsWithDevice();
  const downloadBefore = async (departure: AccountDeparture) => {
    await ensureAttachmentFile(find('photo.jpg'), alice);
    announceDeparture(departure);
    return listFiles();
  };
  // Both departures leave another account on the device, so the file has to survive them.
  for (const who of ['active', 'inactive'] as const) expect(await downloadBefore(who)).toHaveLength(1);
  for (const who of ['last', 'elsewhere', 'everyone'] as const) {
    await downloadBefore(who);
    // The departure handler doesn't wait for the deletion, so the folder is polled until it is
    // empty.
    await expect.poll(() => listFiles()).toEqual([]);
  }
});

test('progress is reported only if the size is known', async () => {
  const ref = find('backup.tar.gz');
  // The three cases take the total from the response, from the record, and from neither. Only the
  // last one has to report null.
  for (const [about, size, isKnown] of [
    [{}, undefined, true],
    [{ noLength: true }, ref.size, true],
    [{ noLength: true }, undefined, false],
  ] as const) {
    // The limited speed makes the transfer last long enough for progress to be reported on the
    // way.
    await rule({ ...about, bytesPerSecond: 4_000_000, times: 1 });
    const seen = followStates(ref) as { progress?: number | null }[];
    await ensureAttachmentFile({ ...ref, size }, alice);
    // States without progress, such as "ready", are dropped, and `slice(1)` removes the 0 that
    // each download starts with.
    const told = seen.flatMap(({ progress }) => (progress === undefined ? [] : [progress])).slice(1);
    expect(told.length).toBeGreaterThan(0);
    expect(told.every((progress) => (isKnown ? progress! > 0 && progress! <= 1 : progress === null))).toBe(
      true,
    );
    // Repeated reports of null don't make new states.
    if (!isKnown) expect(told).toHaveLength(1);
    await clearAttachmentCache();
  }
});

// The page of the hotel arrives with status 200, so a good status alone must not pass for the
// file. Code "http" has no text of its own and falls back to the general one.
test.each([
  [{ status: 403 }, 'unauthorized', 'Your session has expired. Sign in again to get this attachment.'],
  [{ status: 410 }, 'not_found', 'This attachment is no longer available.'],
  [{ status: 500 }, 'http', 'Something went wrong with this attachment. Please try again.'],
  [
    { status: 200, body: '<html>Sign in to the network of the hotel</html>' },
    'network',
    "Couldn't download the attachment. Check your connection and try again.",
  ],
  [{ drop: true }, 'network', "Couldn't download the attachment. Check your connection and try again."],
  [{ cutAfter: 50_000 }, 'network', "Couldn't download the attachment. Check your connection and try again."],
  [
    { cutAfter: 50_000, noLength: true },
    'network',
    "Couldn't download the attachment. Check your connection and try again.",
  ],
])(
  'after %j no file is left, the reason is shown, and another try succeeds',
  async (trouble, code, message) => {
    const ref = find('photo.jpg');
    await rule(trouble);
    await expect(ensureAttachmentFile(ref, alice)).rejects.toEqual(isFailure(code));
    expect(statusOf(ref)).toEqual({ state: 'error', message });
    expect(await listFiles()).toEqual([]);

    await service.dev('DELETE', '/rules');
    const { path } = await ensureAttachmentFile(ref, alice);
    // The full 204,800 bytes show that nothing of a transfer cut after 50,000 was reused as the
    // finished file.
    expect((await fileSystem.stat(path)).size).toBe(204_800);
  },
);

test('a session that ran out is renewed once before a download is refused', async () => {
  await service.dev('POST', '/sessions/expire', { userId: 'u_alice', refresh: 'ok' });
  await Promise.all(['photo.jpg', 'report.pdf'].map((name) => ensureAttachmentFile(find(name), alice)));
  // Both downloads meet the expired session, but the second one uses the renewal of the first.
  expect(await countRequests('/auth/refresh')).toBe(1);

  await service.dev('POST', '/sessions/expire', { userId: 'u_alice', refresh: 'refused' });
  await expect(ensureAttachmentFile(find('readme.txt'), alice)).rejects.toEqual(isFailure('unauthorized'));
  // The log still holds the earlier renewal, so 2 means that the refused one was tried just once.
  expect(await countRequests('/auth/refresh')).toBe(2);
});

test('a download that the user cancels ends at once and leaves no file', async () => {
  const ref = find('photo.jpg');
  const key = getAttachmentKey(ref);
  // The service holds its answer back, so the cancellation hits a request that is already under
  // way.
  await rule({ hold: true });
  const held = ensureAttachmentFile(ref, alice);
  await untilRequested(1);
  cancelAttachmentDownload(key);
  await expect(held).rejects.toEqual(isFailure('canceled'));
  expect([statusOf(ref).state, isAttachmentBusy(key), await listFiles()]).toEqual(['idle', false, []]);

  const seen = followStates(ref);
  const unbegun = ensureAttachmentFile(ref, alice);
  // Cancelled in the same tick, the download never gets as far as a request. The count below is
  // still the 1 of the first part, and no "downloading" state is seen.
  cancelAttachmentDownload(key);
  await expect(unbegun).rejects.toEqual(isFailure('canceled'));
  expect(seen).toEqual([{ state: 'idle' }]);
  await untilRequested(1);
});

test('a download continues until its last caller leaves', async () => {
  const ref = find('photo.jpg');
  const key = getAttachmentKey(ref);
  const held = await rule({ hold: true });
  const download = ensureAttachmentFile(ref, alice);
  void ensureAttachmentFile(ref, alice);
  await untilRequested(1);
  // Two calls joined this download, so one departure leaves one caller. Deleting the rule then
  // lets the held answer through.
  leaveAttachmentDownload(key);
  await service.dev('DELETE', `/rules/${held}`);
  await download;

  await clearAttachmentCache();
  await rule({ hold: true });
  const abandoned = ensureAttachmentFile(ref, alice);
  // Here the only caller leaves, which has the same effect as a cancellation.
  leaveAttachmentDownload(key);
  await expect(abandoned).rejects.toEqual(isFailure('canceled'));
});

test('three prefetches run at once, and the others keep their order', async () => {
  const names = ['report.pdf', 'photo.jpg', 'readme.txt', 'budget.xlsx', 'constructor'];
  const held = await rule({ hold: true });
  const prefetches = names.map((name) => prefetchAttachmentFile(find(name), alice));
  await untilRequested(3);
  // The first prefetch is already running and finishes in spite of this. The fourth is still
  // queued, so cancelling it removes it before any request: three running and the fifth make the 4
  // requests expected below.
  prefetches[0]!.cancel();
  prefetches[3]!.cancel();
  await expect(prefetches[3]!.promise).rejects.toEqual(isFailure('canceled'));
  await service.dev('DELETE', `/rules/${held}`);
  await prefetches[4]!.promise;
  await prefetches[0]!.promise;
  await untilRequested(4);
  expect(await prefetchAttachmentFile(find('constructor'), alice).promise).toBe(
    getReadyAttachmentFile(getAttachmentKey(find('constructor'))),
  );
});

const CARRIED = Buffer.from('a decrypted letter').toString('base64');

// These attachments carry their content in the record and are written to the "secure" folder.
// Message 104 is there because its id starts with 10: closing message 10 must not take its files
// along.
test('closing a message deletes its decrypted copies, also those still being written', async () => {
  const carry = (messageId: number, attachmentId: number): AttachmentRef => ({
    mailboxId: 7,
    messageId,
    attachmentId,
    fileName: 'letter.txt',
    content: CARRIED,
  });
  await ensureAttachmentFile(carry(10, 1), alice);
  await ensureAttachmentFile(carry(104, 1), alice);
  const late = ensureAttachmentFile(carry(10, 2), alice);
  const closed = releaseSecureAttachments(7, 10);
  // This request starts while the folder is being deleted. It has to wait for the deletion, or its
  // new file would vanish with the old ones.
  const reopened = ensureAttachmentFile(carry(10, 2), alice);
  await expect(late).rejects.toEqual(isFailure('canceled'));
  await closed;
  const { path } = await reopened;
  expect(await fileSystem.readFile(path, 'utf8')).toBe('a decrypted letter');
  expect((await listFiles()).sort()).toEqual(['secure/7_104_1/letter.txt', 'secure/7_10_2/letter.txt']);
  expect([statusOf(carry(10, 1)).state, statusOf(carry(10, 2)).state]).toEqual(['idle', 'ready']);

  const written = ensureAttachmentFile(carry(11, 1), alice);
  const cleared = clearAttachmentCache();
  await expect(written).rejects.toBeInstanceOf(AttachmentError);
  await cleared;
  expect(await listFiles()).toEqual([]);
  // "?" can't be decoded as Base64, so there is nothing to write and the failure counts as one of
  // storage.
  await expect(ensureAttachmentFile({ ...carry(11, 1), content: '?' }, alice)).rejects.toEqual(
    isFailure('storage'),
  );
});

test('deleting the cache stops all downloads, and the next one starts anew', async () => {
  const ref = find('photo.jpg');
  // The rule holds one request only, so the download that starts anew gets its answer at once.
  await rule({ hold: true, times: 1 });
  const stopped = ensureAttachmentFile(ref, alice);
  await untilRequested(1);
  const cleared = clearAttachmentCache();
  const anew = ensureAttachmentFile(ref, alice);
  await expect(stopped).rejects.toEqual(isFailure('canceled'));
  await cleared;
  await anew;
  expect(statusOf(ref).state).toBe('ready');
  // One file means that the deletion, still running when the second download was requested, didn't
  // take the new file with it.
  expect(await listFiles()).toHaveLength(1);
});

test('pruning deletes unused files, but none that is being downloaded', async () => {
  const [old, used, fetched] = ['report.pdf', 'photo.jpg', 'readme.txt'].map(find) as [
    AttachmentRef,
    AttachmentRef,
    AttachmentRef,
  ];
  const paths = await Promise.all(
    [old, used, fetched].map(async (ref) => (await ensureAttachmentFile(ref, alice)).path),
  );
  // No attachment of this run has this folder, so the sweep of decrypted copies must delete it.
  await fileSystem.writeFile(`${ROOT}/secure/1_2_3/left behind`, 'by another process', 'utf8');
  const later = Date.now() + 8 * DAY_MS;
  // Age is judged by the modification time. Touched at the mocked present, this file counts as
  // just used, while the others are eight days old.
  await fileSystem.touch(paths[1]!, new Date(later));
  vi.spyOn(Date, 'now').mockReturnValue(later);

  // This file is missing, so it is downloaded while the folders are being read.
  await fileSystem.unlink(paths[2]!);
  const pruned = pruneAttachmentCache();
  const again = ensureAttachmentFile(fetched, alice);
  await Promise.all([pruned, again]);
  expect((await listFiles()).map((path) => path.split('/').at(-1)).sort()).toEqual([
    'photo.jpg',
    'readme.txt',
  ]);
  // The touched file is kept on disk, yet its status is forgotten. The next request finds it again
  // without a download, as the unchanged request count below shows.
  expect([old, used, fetched].map((ref) => statusOf(ref).state)).toEqual(['idle', 'idle', 'ready']);

  const requests = await countRequests('/attachments/');
  await ensureAttachmentFile(used, alice);
  expect(await countRequests('/attachments/')).toBe(requests);

  await fileSystem.mkdir(`${ROOT}/empty`);
  // The mocked clock stands still, so no time has passed since the last pruning. The call falls
  // within the interval and does nothing, and the empty folder stays.
  await pruneAttachmentCache();
  expect(await fileSystem.exists(`${ROOT}/empty`)).toBe(true);
});

test('pruning keeps files that are downloaded while it reads the folders', async () => {
  const [fetched, arriving] = [find('photo.jpg'), find('readme.txt')];
  const paths = await Promise.all(
    [fetched, arriving].map(async (ref) => (await ensureAttachmentFile(ref, alice)).path),
  );
  // Only the files go. Their empty folders remain, have no modification time to go by and so count
  // as the oldest.
  for (const path of paths) await fileSystem.unlink(path);
  // Thirty days also lie beyond the eight of the previous test, whose pruning would otherwise
  // block this one through the interval.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 30 * DAY_MS);

  // The first listing that pruning asks for is delayed: one download completes and another begins
  // before the old listing is returned. Pruning then decides on outdated entries and must check
  // them again before it deletes.
  const listing = vi.spyOn(fileSystem, 'readDir').mockImplementationOnce(async (folder) => {
    listing.mockRestore();
    const listed = await fileSystem.readDir(folder);
    await ensureAttachmentFile(fetched, alice);
    await rule({ hold: true });
    void ensureAttachmentFile(arriving, alice);
    // Two requests filled the cache at the start, and two more come from within the listing.
    await untilRequested(4);
    return listed;
  });
  await pruneAttachmentCache();
  const areThere = paths.map((path) => fileSystem.exists(path.slice(0, path.lastIndexOf('/'))));
  // The held download has no finished file yet, so its folder is what must survive. The other
  // file's time comes from the real clock and looks thirty days old; it stays only because it
  // became ready during the pruning.
  expect(await Promise.all(areThere)).toEqual([true, true]);
  expect(await fileSystem.exists(paths[0]!)).toBe(true);
  await service.dev('DELETE', '/rules');
});
