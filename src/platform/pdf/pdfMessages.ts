/** Messages from the document's page to the application. */
export type PdfReport =
  /** The page has started and waits for its `PdfDelivery`. */
  | { type: 'ready' }
  | { type: 'loaded'; pageCount: number }
  | { type: 'page'; page: number; pageCount: number }
  | { type: 'tap' }
  | { type: 'escape' }
  | { type: 'failed'; isLocked: boolean }
  /** A document needs this file of the library. The port of the message takes it, or null if it can't be read. */
  | { type: 'file'; name: string };

/** Sent to the page once. */
export interface PdfDelivery {
  /** The script that shows the document. */
  script: string;
  /** The script that parses the document, in a worker. */
  worker: string;
  bytes: ArrayBuffer;
}
