/*
 * Turns an attachment into a complete file on the device and returns the path. It first lets a
 * deletion of the same folder finish, then reuses a file that is already there. Otherwise the
 * message's content or a download goes into a ".part" file, which gets its final name as the last
 * step, so a file under the final name was written to its end.
 */
import { fileSystem } from '@/platform/fileSystem';
import { AttachmentError } from '../attachmentError';
import type { AttachmentAuth, AttachmentRef } from '../types';
import { downloadAttachment } from './download';
import { untilDeleted } from './folderDeletions';
import { getEntryFolder, getFilePath } from './places';

interface Production {
  ref: AttachmentRef;
  auth: AttachmentAuth;
  /** Cancels the download. Has no effect on files that need none. */
  canceled: AbortSignal;
  /** The file is being deleted and must not be used any more. */
  abandoned: AbortSignal;
  onProgress: (progress: number | null) => void;
}

/** Resolves to the path of the complete file. An incomplete one has another name. */
export async function produceFile(work: Production): Promise<string> {
  const { ref, canceled, abandoned } = work;
  const folder = getEntryFolder(ref);
  const path = getFilePath(ref);
  await untilDeleted(folder, abandoned);
  if (await isUsable(path)) {
    await fileSystem.touch(path, new Date()).catch(() => undefined);
    return path;
  }

  await inStorage(fileSystem.mkdir(folder));
  const unfinished = `${path}.part`;
  try {
    if (ref.content) {
      await inStorage(fileSystem.writeFile(unfinished, ref.content, 'base64'));
    } else {
      // Waiting for the folder takes time, so a cancellation may have arrived before any progress
      // is reported.
      if (canceled.aborted) throw new AttachmentError('canceled');
      work.onProgress(0);
      await downloadAttachment({ ...work, path: unfinished });
      // Catches a cancellation that came while the download was finishing, before the file gets
      // its final name.
      if (canceled.aborted) throw new AttachmentError('canceled');
    }
    await inStorage(fileSystem.moveFile(unfinished, path));
    return path;
  } catch (error) {
    // A failure to delete is swallowed, so that the caller gets the first error.
    await fileSystem.unlink(unfinished).catch(() => undefined);
    throw error;
  }
}

/**
 * An empty file counts as missing, and so does one whose `stat` fails.
 */
const isUsable = (path: string): Promise<boolean> =>
  fileSystem.stat(path).then(
    (stat) => stat.isFile() && stat.size > 0,
    () => false,
  );

async function inStorage(work: Promise<void>): Promise<void> {
  try {
    await work;
  } catch (failure) {
    throw new AttachmentError('storage', failure instanceof Error ? failure.message : String(failure));
  }
}
