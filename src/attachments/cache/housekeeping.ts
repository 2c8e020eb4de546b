import { onAccountDeparture } from '@/accounts/accountDeparture';
import type { AttachmentRef } from '@/attachments/types';
import { getElapsed } from '@/platform/clock';
import { type FileStat, fileSystem } from '@/platform/fileSystem';
import { clearImageDiskCache } from '@/platform/imageCaches';
import { clearFolders } from './clearances';
import { getMessageKeyPrefix, getRootFolder, getSecureFolder, isSecure, toEntryName } from './places';
import { withdrawPrefetches } from './prefetch';
import { type CacheEntry, chooseSurplus } from './pruning';
import { forgetStatuses, getReadyFiles } from './statuses';
import { abandonTasks, isEntryBusy } from './tasks';

const ATTACHMENT_PRUNE_INTERVAL_MS = 600_000;

let prunedAt = 0;
let isSecureFolderSwept = false;

/** A folder that can't be read holds nothing that could be deleted. */
const list = (folder: string): Promise<FileStat[]> => fileSystem.readDir(folder).catch(() => []);

/** What can't be deleted now is found again by a later prune. */
const remove = (path: string): Promise<void> => fileSystem.unlink(path).catch(() => undefined);

/** Asks right before each deletion: a download may have begun since the folders were listed. */
async function removeEntry({ name, path }: Pick<CacheEntry, 'name' | 'path'>): Promise<void> {
  if (isEntryBusy(name)) return;
  await clearFolders(
    (folder) => folder === path,
    () => remove(path),
  );
}

async function measure({ name, path }: FileStat): Promise<CacheEntry> {
  const contents = await list(path);
  return {
    name,
    path,
    size: contents.reduce((total, { size }) => total + size, 0),
    usedAt: Math.max(0, ...contents.map(({ mtime }) => mtime.getTime())),
  };
}

/** A process may have ended while a message was open. What this one has written belongs to the message on screen. */
async function sweepSecureFolder(): Promise<void> {
  if (isSecureFolderSwept) return;
  isSecureFolderSwept = true;
  const leftBehind = await list(getSecureFolder());
  const own = new Set([...getReadyFiles().keys()].map(toEntryName));
  await Promise.all(leftBehind.filter(({ name }) => !own.has(name)).map(removeEntry));
}

/** Keeps the folder within its bounds. May be called as often as one likes. */
export async function pruneAttachmentCache(): Promise<void> {
  const now = Date.now();
  if (getElapsed(prunedAt, now) < ATTACHMENT_PRUNE_INTERVAL_MS) return;
  prunedAt = now;
  const readyBefore = new Map(getReadyFiles());
  await sweepSecureFolder();

  const folders = (await list(getRootFolder())).filter(
    (entry) => entry.isDirectory() && entry.path !== getSecureFolder(),
  );
  const surplus = chooseSurplus(await Promise.all(folders.map(measure)), now);
  if (surplus.length === 0) return;
  // What became ready meanwhile was found or fetched just now.
  const files = getReadyFiles();
  const isFresh = (key: string) => files.get(key) !== readyBefore.get(key);
  const fresh = new Set([...files.keys()].filter(isFresh).map(toEntryName));
  await Promise.all(surplus.filter(({ name }) => !fresh.has(name)).map(removeEntry));
  // Whoever asks again finds the files that stayed.
  forgetStatuses((key) => files.has(key) && !isFresh(key));
}

/** The message closes: its decrypted copies go, also those still being written. */
export async function releaseSecureAttachments(
  mailboxId: AttachmentRef['mailboxId'],
  messageId: AttachmentRef['messageId'],
): Promise<void> {
  const keys = getMessageKeyPrefix({ mailboxId, messageId });
  const names = toEntryName(keys);
  forgetStatuses((key, { state }) => key.startsWith(keys) && state !== 'downloading');
  await clearFolders(
    (folder) => folder.startsWith(`${getSecureFolder()}/${names}`),
    async () => {
      await abandonTasks((key, ref) => isSecure(ref) && key.startsWith(keys));
      const copies = await list(getSecureFolder());
      await Promise.all(copies.filter(({ name }) => name.startsWith(names)).map(({ path }) => remove(path)));
    },
  );
}

/** Nothing of any attachment remains. */
export async function clearAttachmentCache(): Promise<void> {
  withdrawPrefetches();
  await clearFolders(
    () => true,
    async () => {
      const stopped = abandonTasks(() => true);
      forgetStatuses(() => true);
      await stopped;
      await remove(getRootFolder());
    },
  );
}

/**
 * Called once at start-up. An account that leaves alone keeps its downloads; the wipe of the device takes all. Pictures of
 * letters go with the last account, too: they can be fetched again.
 */
export function forgetAttachmentsWithDevice(): void {
  onAccountDeparture((who) => {
    if (who === 'last' || who === 'everyone') clearImageDiskCache();
    if (who === 'everyone') void clearAttachmentCache();
  });
}
