import { httpFetch } from './http';
import { writeStream } from './pageFiles';

interface FileDownload {
  url: string;
  headers?: Record<string, string>;
  /** The body is written here, also that of an error. */
  path: string;
  /** Gets the number of bytes received and expected. `expected` is 0 when the service doesn't tell it. */
  onProgress: (received: number, expected: number) => void;
  /** The least time between two reports. */
  progressIntervalMs: number;
}

interface FileTransfer {
  /** The status of the answer, once the file is complete. Rejects when the connection broke. */
  status: Promise<number>;
  /** `status` then rejects. */
  cancel: () => void;
}

/** Fetches with the service's cookies and writes piece by piece: a large file is never in memory as a whole. */
export function downloadToFile(download: FileDownload): FileTransfer {
  const exchange = new AbortController();
  return { status: transfer(download, exchange.signal), cancel: () => exchange.abort() };
}

async function transfer(download: FileDownload, signal: AbortSignal): Promise<number> {
  const { url, headers, path, onProgress, progressIntervalMs } = download;
  const response = await httpFetch(url, { headers, signal });
  const expected = Number(response.headers.get('content-length')) || 0;
  let received = 0;
  let reportedAt = 0;
  const counter = new TransformStream<Uint8Array, Uint8Array>({
    transform: (chunk, controller) => {
      received += chunk.length;
      const now = Date.now();
      if (now - reportedAt >= progressIntervalMs) {
        reportedAt = now;
        onProgress(received, expected);
      }
      controller.enqueue(chunk);
    },
  });
  await writeStream(path, (response.body ?? new Blob([]).stream()).pipeThrough(counter));
  return response.status;
}
