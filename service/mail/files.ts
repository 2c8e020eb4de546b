import { createHash } from 'node:crypto';

interface FileFacts {
  filename: string;
  contentType: string;
  size: number;
  disposition?: 'attachment' | 'inline';
  cid?: string;
  /** The message's record contains the file itself, as in old messages. */
  withContent?: boolean;
}

/** An attached file. Seeded files create their bytes at the first download, so that the service starts fast. */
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

  /** Made from name and bytes, so that a file has the same id in the draft, the sent message and the reply. */
  get id(): string {
    this.#id ??= `file_${createHash('sha256').update(this.filename).update('\0').update(this.bytes).digest('hex').slice(0, 24)}`;
    return this.#id;
  }
}

interface UploadedFile {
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
