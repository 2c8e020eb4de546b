/** The key of the attachment cache and of every attachment action. */
export interface AttachmentRef {
  mailboxId: string;
  messageId: string;
  attachmentId: string;
  fileName: string;
  contentType: string;
  size: number;
  /** Base64, where the record carries the file itself. */
  content?: string;
}
