import BlobUtil, { type FetchBlobResponse } from 'react-native-blob-util';
import { deviceClock } from './clock';
import { demandFile, REQUEST_TIMEOUT_MS } from './exchange';
import { fileSystem } from './fileSystem';
import type { downloadToFile as downloadInPage } from './fileTransfer';

/** After this time the next address of the host is tried. */
const CONNECT_TIMEOUT_MS = 10_000;

/**
 * The library writes the file itself, sends the same cookies as all requests, and rejects when the body is incomplete.
 * It would wait forever for a connection that is silent but open.
 */
export const downloadToFile: typeof downloadInPage = (download) => {
  const { url, headers, path, size, patienceMs = REQUEST_TIMEOUT_MS, onProgress } = download;
  const task = BlobUtil.config({ path, timeout: CONNECT_TIMEOUT_MS }).fetch('GET', url, headers);
  const cancel = () => {
    task.cancel();
  };
  let endWait = deviceClock.after(patienceMs, cancel);
  task.progress({ interval: download.progressIntervalMs }, (received, expected) => {
    endWait();
    endWait = deviceClock.after(patienceMs, cancel);
    onProgress(Number(received), Math.max(0, Number(expected)));
  });
  const judge = async (answer: FetchBlobResponse) => {
    const { status, headers: head } = answer.info();
    const type = head['Content-Type'] ?? head['content-type'];
    if (status >= 200 && status < 300) demandFile(type, (await fileSystem.stat(path)).size, size);
    return status;
  };
  return { status: task.finally(() => endWait()).then(judge), cancel };
};
