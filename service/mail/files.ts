import { createHash } from 'node:crypto';

export interface FileFacts {
  filename: string;
  contentType: string;
  size: number;
  disposition?: 'attachment' | 'inline';
  cid?: string;
  /** Its record carries the file itself, as old messages do. */
  withContent?: boolean;
}

/** A file of a message. Seeded ones make their bytes only when somebody asks, so that the start stays quick. */
export class MailFile {
  readonly filename: string;
  readonly contentType: string;
  readonly size: number;
  readonly disposition: 'attachment' | 'inline';
  readonly cid: string | undefined;
  readonly withContent: boolean;
  #make: () => Uint8Array;
  #bytes: Uint8Array | undefined;
  #id: string | undefined;

  constructor(facts: FileFacts, make: () => Uint8Array) {
    this.filename = facts.filename;
    this.contentType = facts.contentType;
    this.size = facts.size;
    this.disposition = facts.disposition ?? 'attachment';
    this.cid = facts.cid;
    this.withContent = facts.withContent ?? false;
    this.#make = make;
  }

  get bytes(): Uint8Array {
    this.#bytes ??= this.#make();
    return this.#bytes;
  }

  /** Made from name and bytes: the same file keeps its id in draft, sent copy and reply. */
  get id(): string {
    this.#id ??= `file_${createHash('sha256').update(this.filename).update('\0').update(this.bytes).digest('hex').slice(0, 24)}`;
    return this.#id;
  }
}

export interface UploadedFile {
  filename: string;
  contentType: string;
  content: string;
  contentDisposition: string;
  cid?: string;
}

export function fileFromUpload(upload: UploadedFile): MailFile {
  const bytes = Buffer.from(upload.content, 'base64');
  return new MailFile(
    {
      filename: upload.filename,
      contentType: upload.contentType,
      size: bytes.length,
      disposition: upload.contentDisposition === 'inline' ? 'inline' : 'attachment',
      cid: upload.cid,
    },
    () => bytes,
  );
}
