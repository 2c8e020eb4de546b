import { createSignal } from '@/platform/signal';
import type { AttachmentStatus, LocalAttachmentFile } from '../types';

/** One object for all, so that React sees no change when a view reads it again. */
const IDLE: AttachmentStatus = Object.freeze({ state: 'idle' });
const READY: AttachmentStatus = Object.freeze({ state: 'ready' });

/** By attachment key. No entry means idle. */
const statuses = new Map<string, AttachmentStatus>();
/** Only for keys whose status is "ready". */
const readyFiles = new Map<string, LocalAttachmentFile>();

/** The status of all files at one moment. */
export interface FileStates {
  statuses: ReadonlyMap<string, AttachmentStatus>;
  readyFiles: ReadonlyMap<string, LocalAttachmentFile>;
}

export const fileStates = createSignal<FileStates>({ statuses: new Map(), readyFiles: new Map() });
const announce = () => fileStates.set({ statuses: new Map(statuses), readyFiles: new Map(readyFiles) });

export const getStatusIn = ({ statuses }: FileStates, key: string): AttachmentStatus =>
  statuses.get(key) ?? IDLE;

export const getAttachmentStatus = (key: string): AttachmentStatus => statuses.get(key) ?? IDLE;

/** The file for the key, if it is ready in this run of the application. */
export const getReadyAttachmentFile = (key: string): LocalAttachmentFile | undefined => readyFiles.get(key);

export const getReadyFiles = (): ReadonlyMap<string, LocalAttachmentFile> => readyFiles;

export function publishReady(key: string, file: LocalAttachmentFile): void {
  readyFiles.set(key, file);
  publish(key, READY);
}

export const publishIdle = (key: string): void => publish(key, IDLE);

export const publishError = (key: string, message: string): void => publish(key, { state: 'error', message });

/** Ignores reports without a change, such as all reports of a download of unknown size. */
export function publishProgress(key: string, progress: number | null): void {
  const current = getAttachmentStatus(key);
  if (current.state !== 'downloading' || current.progress !== progress) {
    publish(key, { state: 'downloading', progress });
  }
}

function publish(key: string, status: AttachmentStatus): void {
  if (status !== READY) readyFiles.delete(key);
  if (status === IDLE) statuses.delete(key);
  else statuses.set(key, status);
  announce();
}

/** Resets the chosen keys to idle and notifies the listeners once. */
export function forgetStatuses(isForgotten: (key: string, status: AttachmentStatus) => boolean): void {
  const forgotten = [...statuses].filter(([key, status]) => isForgotten(key, status));
  for (const [key] of forgotten) {
    statuses.delete(key);
    readyFiles.delete(key);
  }
  if (forgotten.length > 0) announce();
}
