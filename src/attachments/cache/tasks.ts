import { AttachmentError, getAttachmentErrorMessage, isAttachmentCanceled } from '../attachmentError';
import { getMimeType } from '../fileTypes';
import type { AttachmentAuth, AttachmentRef, LocalAttachmentFile } from '../types';
import { getAttachmentKey, toEntryName } from './places';
import { produceFile } from './produceFile';
import { publishError, publishIdle, publishProgress, publishReady } from './statuses';

export interface AttachmentTask {
  cancel: () => void;
  promise: Promise<LocalAttachmentFile>;
}

interface RunningTask extends AttachmentTask {
  ref: AttachmentRef;
  /** The number of callers that still wait for the file. */
  waiting: number;
  /** Stops the task because its file is being deleted. It ends as cancelled, and the caller deletes the remains. */
  abandon: () => void;
}

/** At most one for each key. It stays until its last status is published. */
const tasks = new Map<string, RunningTask>();

/**
 * Provides the attachment as a file on the device: an existing copy, the content of the message, or a download. Further
 * callers wait for the same task.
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

/** Cancels the download for all callers. */
export function cancelAttachmentDownload(key: string): void {
  tasks.get(key)?.cancel();
}

/** For a caller that no longer needs the file. The download ends when the last caller leaves. */
export function leaveAttachmentDownload(key: string): void {
  const task = tasks.get(key);
  if (!task) return;
  task.waiting -= 1;
  if (task.waiting === 0) task.cancel();
}

export const isAttachmentBusy = (key: string): boolean => tasks.has(key);

/** Whether a file is being written in the folder with this name. */
export const isEntryBusy = (name: string): boolean =>
  [...tasks.keys()].some((key) => toEntryName(key) === name);

/** Stops the chosen tasks. Resolves when the last of them has stopped writing. */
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
