/** One attachment of a message, as whoever wants its file asks for it. */
export interface AttachmentRef {
  mailboxId: number | string;
  messageId: number | string;
  attachmentId: number | string;
  fileName: string;
  contentType?: string;
  /** As the service reported it, in bytes. */
  size?: number;
  /** Base64, where the message carries the file itself: then nothing is downloaded. */
  content?: string;
}

/** Who asks for the file. */
export interface AttachmentAuth {
  activeUserId?: string | null;
  /** Only accounts of an older version have one. */
  legacyToken?: string | null;
}

/** An attachment that lies on the device. */
export interface LocalAttachmentFile {
  /** Absolute, without a scheme. */
  path: string;
  /** As the message names it; the file itself may be called differently. */
  fileName: string;
  mimeType: string;
}

export type AttachmentStatus =
  | { readonly state: 'idle' }
  /** From 0 to 1; null while nobody knows how much is to come. */
  | { readonly state: 'downloading'; readonly progress: number | null }
  | { readonly state: 'ready' }
  /** The message is for the user. */
  | { readonly state: 'error'; readonly message: string };
