import { onAccountDeparture } from '@/accounts/accountDeparture';
import { getElapsed } from '@/platform/clock';
import { type FileStat, fileSystem } from '@/platform/fileSystem';
import { clearImageDiskCache } from '@/platform/imageCaches';
import type { AttachmentRef } from '../types';
import { deleteFolders } from './folderDeletions';
import { getMessageKeyPrefix, getRootFolder, getSecureFolder, isSecure, toEntryName } from './places';
import { withdrawPrefetches } from './prefetch';
import { type CacheEntry, chooseSurplus } from './pruning';
import { forgetStatuses, getReadyFiles } from './statuses';
import { abandonTasks, isEntryBusy } from './tasks';

const ATTACHMENT_PRUNE_INTERVAL_MS = 600_000;

let prunedAt = 0;
let isSecureFolderSwept = false;

/** A folder that can't be read counts as empty. */
const list = (folder: string): Promise<FileStat[]> => fileSystem.readDir(folder).catch(() => []);

/** Ignores failures: the next pruning finds the file again. */
const remove = (path: string): Promise<void> => fileSystem.unlink(path).catch(() => undefined);

/** Checks again right before the deletion, because a download may have begun since the folders were listed. */
async function removeEntry({ name, path }: Pick<CacheEntry, 'name' | 'path'>): Promise<void> {
  if (isEntryBusy(name)) return;
  await deleteFolders(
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

/**
 * Deletes decrypted copies that an earlier run of the application has left. Those of this run belong to the open
 * message.
 */
async function sweepSecureFolder(): Promise<void> {
  if (isSecureFolderSwept) return;
  isSecureFolderSwept = true;
  const leftBehind = await list(getSecureFolder());
  const own = new Set([...getReadyFiles().keys()].map(toEntryName));
  await Promise.all(leftBehind.filter(({ name }) => !own.has(name)).map(removeEntry));
}

/** Deletes old files and those beyond the size limit. Calls within the interval do nothing. */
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
  // Files that became ready meanwhile are in use and must stay.
  const files = getReadyFiles();
  const isFresh = (key: string) => files.get(key) !== readyBefore.get(key);
  const fresh = new Set([...files.keys()].filter(isFresh).map(toEntryName));
  await Promise.all(surplus.filter(({ name }) => !fresh.has(name)).map(removeEntry));
  // The files that were kept are found again at the next request.
  forgetStatuses((key) => files.has(key) && !isFresh(key));
}

/** Deletes a message's decrypted copies when it closes, including those that are still being written. */
export async function releaseSecureAttachments(
  mailboxId: AttachmentRef['mailboxId'],
  messageId: AttachmentRef['messageId'],
): Promise<void> {
  const keys = getMessageKeyPrefix({ mailboxId, messageId });
  const names = toEntryName(keys);
  forgetStatuses((key, { state }) => key.startsWith(keys) && state !== 'downloading');
  await deleteFolders(
    (folder) => folder.startsWith(`${getSecureFolder()}/${names}`),
    async () => {
      await abandonTasks((key, ref) => isSecure(ref) && key.startsWith(keys));
      const copies = await list(getSecureFolder());
      await Promise.all(copies.filter(({ name }) => name.startsWith(names)).map(({ path }) => remove(path)));
    },
  );
}

/** Deletes all files of all attachments. */
export async function clearAttachmentCache(): Promise<void> {
  withdrawPrefetches();
  await deleteFolders(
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
 * Called once at start-up. When an account is removed, its downloads stay while others remain. With the last one all
 * are deleted: the next person to sign in may be somebody else.
 */
export function forgetAttachmentsWithDevice(): void {
  onAccountDeparture((who) => {
    if (who === 'active' || who === 'inactive') return;
    clearImageDiskCache();
    // In each window, because downloads may still be running in the others.
    void clearAttachmentCache();
  });
}
