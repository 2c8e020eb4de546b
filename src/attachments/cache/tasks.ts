import {
  AttachmentError,
  getAttachmentErrorMessage,
  isAttachmentCanceled,
} from '@/attachments/attachmentError';
import { getMimeType } from '@/attachments/fileTypes';
import type { AttachmentAuth, AttachmentRef, LocalAttachmentFile } from '@/attachments/types';
import { getAttachmentKey, toEntryName } from './places';
import { produceFile } from './produceFile';
import { publishError, publishIdle, publishProgress, publishReady } from './statuses';

export interface AttachmentTask {
  cancel: () => void;
  promise: Promise<LocalAttachmentFile>;
}

interface RunningTask extends AttachmentTask {
  ref: AttachmentRef;
  /** How many asked for the file and have not left since. */
  waiting: number;
  /** Nobody may see its file any more: it ends as canceled, and whoever abandons it deletes what it leaves. */
  abandon: () => void;
}

/** One for each key at most; it stays until its last status is published. */
const tasks = new Map<string, RunningTask>();

/**
 * The attachment as a file of this device: the copy that lies here, else what the message carries, else a download.
 * Whoever asks while that is under way waits with the first.
 */
export function ensureAttachmentFile(ref: AttachmentRef, auth: AttachmentAuth): Promise<LocalAttachmentFile> {
  const key = getAttachmentKey(ref);
  const running = tasks.get(key);
  if (running) {
    running.waiting += 1;
    return running.promise;
  }
  const task = createTask(key, ref, auth);
  tasks.set(key, task);
  return task.promise;
}

/** For everybody who waits. */
export function cancelAttachmentDownload(key: string): void {
  tasks.get(key)?.cancel();
}

/** For one who asked for the file and no longer waits for it: the download ends with the last of them. */
export function leaveAttachmentDownload(key: string): void {
  const task = tasks.get(key);
  if (!task) return;
  task.waiting -= 1;
  if (task.waiting === 0) task.cancel();
}

export const isAttachmentBusy = (key: string): boolean => tasks.has(key);

/** Whether a file is being made in the folder of this name. */
export const isEntryBusy = (name: string): boolean =>
  [...tasks.keys()].some((key) => toEntryName(key) === name);

/** Takes the chosen tasks out of service. Resolves once the last of them has stopped writing. */
export async function abandonTasks(isAbandoned: (key: string, ref: AttachmentRef) => boolean): Promise<void> {
  const abandoned = [...tasks].filter(([key, { ref }]) => isAbandoned(key, ref));
  for (const [key, task] of abandoned) {
    task.abandon();
    tasks.delete(key);
  }
  await Promise.allSettled(abandoned.map(([, task]) => task.promise));
}

function createTask(key: string, ref: AttachmentRef, auth: AttachmentAuth): RunningTask {
  const download = new AbortController();
  const abandonment = new AbortController();

  async function run(): Promise<LocalAttachmentFile> {
    try {
      const path = await produceFile({
        ref,
        auth,
        canceled: download.signal,
        abandoned: abandonment.signal,
        onProgress: (progress) => publishProgress(key, progress),
      });
      if (abandonment.signal.aborted) throw new AttachmentError('canceled');
      const file = { path, fileName: ref.fileName, mimeType: getMimeType(ref.fileName, ref.contentType) };
      publishReady(key, file);
      return file;
    } catch (error) {
      if (abandonment.signal.aborted) throw new AttachmentError('canceled');
      if (isAttachmentCanceled(error)) publishIdle(key);
      else publishError(key, getAttachmentErrorMessage(error));
      throw error;
    } finally {
      if (tasks.get(key) === task) tasks.delete(key);
    }
  }

  const task: RunningTask = {
    ref,
    waiting: 1,
    cancel: () => download.abort(),
    abandon: () => {
      abandonment.abort();
      download.abort();
    },
    promise: run(),
  };
  return task;
}
