/** Identifies an attachment whose file is needed. */
export interface AttachmentRef {
  mailboxId: number | string;
  messageId: number | string;
  attachmentId: number | string;
  fileName: string;
  contentType?: string;
  /** The size in bytes, as the service reported it. */
  size?: number;
  /** The file in base64, if the message contains it. Then nothing is downloaded. */
  content?: string;
}

/** The account that requests the file. */
export interface AttachmentAuth {
  activeUserId?: string | null;
  /** Only accounts from an older version of the application have it. */
  legacyToken?: string | null;
}

/** An attachment's file on the device. */
export interface LocalAttachmentFile {
  /** The absolute path, without "file://". */
  path: string;
  /** The name in the message. The file on the device may have another one. */
  fileName: string;
  mimeType: string;
}

export type AttachmentStatus =
  | { readonly state: 'idle' }
  /** From 0 to 1. Null while the file's size is unknown. */
  | { readonly state: 'downloading'; readonly progress: number | null }
  | { readonly state: 'ready' }
  /** The message is shown to the user. */
  | { readonly state: 'error'; readonly message: string };
