export type AttachmentErrorCode = 'unauthorized' | 'not_found' | 'http' | 'network' | 'storage' | 'canceled';

/**
 * Why an attachment's file could not be loaded. The message is for logs. The user sees the text of
 * `getAttachmentErrorMessage`.
 */
export class AttachmentError extends Error {
  override name = 'AttachmentError';
  readonly code: AttachmentErrorCode;

  constructor(code: AttachmentErrorCode, message: string = code) {
    super(message);
    this.code = code;
  }
}

/** The user has cancelled the download, so no error is shown. */
export function isAttachmentCanceled(error: unknown): boolean {
  return error instanceof AttachmentError && error.code === 'canceled';
}

const USER_TEXTS: Partial<Record<AttachmentErrorCode, string>> = {
  unauthorized: 'Your session has expired. Sign in again to get this attachment.',
  not_found: 'This attachment is no longer available.',
  network: "Couldn't download the attachment. Check your connection and try again.",
  storage: "Couldn't save the attachment on this device.",
};

export function getAttachmentErrorMessage(error: unknown): string {
  const text = error instanceof AttachmentError ? USER_TEXTS[error.code] : undefined;
  return text ?? 'Something went wrong with this attachment. Please try again.';
}
