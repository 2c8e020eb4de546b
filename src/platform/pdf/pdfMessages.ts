/** What the page of a document tells the application. */
export type PdfReport =
  /** It can take what it needs. */
  | { type: 'ready' }
  | { type: 'loaded'; pageCount: number }
  | { type: 'page'; page: number; pageCount: number }
  | { type: 'tap' }
  | { type: 'escape' }
  | { type: 'failed' };

/** What it is given, once. */
export interface PdfDelivery {
  /** The program that shows the document. */
  script: string;
  /** The one that reads it, beside everything else. */
  worker: string;
  bytes: ArrayBuffer;
}
