import { exchange } from './exchange';
import { openForWriting } from './pageFiles';

interface FileDownload {
  url: string;
  headers?: Record<string, string>;
  /** The answer's body is written here. After a failure or a refusal the file is useless. */
  path: string;
  /** The size of the file, if it is known. */
  size?: number;
  /** How long the service may be silent before the download fails. */
  patienceMs?: number;
  /** Gets the number of bytes received and expected. `expected` is 0 when the service doesn't tell it. */
  onProgress: (received: number, expected: number) => void;
  /** The least time between two reports. */
  progressIntervalMs: number;
}

interface FileTransfer {
  /** The status of the answer, once the file is complete. Rejects if only a part has arrived. */
  status: Promise<number>;
  /** `status` then rejects. */
  cancel: () => void;
}

/** Fetches with the service's cookies and writes piece by piece: a large file is never in memory as a whole. */
export function downloadToFile(download: FileDownload): FileTransfer {
  const cancellation = new AbortController();
  return { status: transfer(download, cancellation.signal), cancel: () => cancellation.abort() };
}

async function transfer(download: FileDownload, signal: AbortSignal): Promise<number> {
  const { url, headers, path, size, patienceMs, onProgress, progressIntervalMs } = download;
  const file = (await openForWriting(path)).getWriter();
  let received = 0;
  let reportedAt = 0;
  try {
    const { head } = await exchange(url, {
      headers,
      signal,
      patienceMs,
      size,
      onPiece: async (piece, answer) => {
        await file.write(piece);
        received += piece.length;
        const now = Date.now();
        if (now - reportedAt < progressIntervalMs) return;
        reportedAt = now;
        onProgress(received, Number(answer.headers.get('content-length')) || 0);
      },
    });
    await file.close();
    return head.status;
  } catch (failure) {
    await file.abort(failure).catch(() => undefined);
    throw failure;
  }
}
