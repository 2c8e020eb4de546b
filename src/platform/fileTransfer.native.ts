import BlobUtil from 'react-native-blob-util';
import type { downloadToFile as downloadInPage } from './fileTransfer';

/**
 * The library writes the file itself, sends the same cookies as all requests, and rejects when the body is incomplete.
 */
export const downloadToFile: typeof downloadInPage = (download) => {
  const { url, headers, path, onProgress, progressIntervalMs } = download;
  const task = BlobUtil.config({ path, timeout: 0 }).fetch('GET', url, headers);
  task.progress({ interval: progressIntervalMs }, (received, expected) =>
    onProgress(Number(received), Math.max(0, Number(expected))),
  );
  return {
    status: task.then((answer) => answer.info().status),
    cancel: () => {
      task.cancel();
    },
  };
};
