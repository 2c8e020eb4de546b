import BlobUtil from 'react-native-blob-util';
import { deviceClock } from './clock';
import { REQUEST_TIMEOUT_MS } from './exchange';
import type { downloadToFile as downloadInPage } from './fileTransfer';

/**
 * The library writes the file itself, sends the same cookies as all requests, and rejects when the body is incomplete.
 * It would wait forever for a connection that is silent but open.
 */
export const downloadToFile: typeof downloadInPage = (download) => {
  const { url, headers, path, patienceMs = REQUEST_TIMEOUT_MS, onProgress, progressIntervalMs } = download;
  const task = BlobUtil.config({ path, timeout: 0 }).fetch('GET', url, headers);
  const cancel = () => {
    task.cancel();
  };
  let endWait = deviceClock.after(patienceMs, cancel);
  task.progress({ interval: progressIntervalMs }, (received, expected) => {
    endWait();
    endWait = deviceClock.after(patienceMs, cancel);
    onProgress(Number(received), Math.max(0, Number(expected)));
  });
  return { status: task.then((answer) => answer.info().status).finally(() => endWait()), cancel };
};
