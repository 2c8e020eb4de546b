/** The message that attachments belong to. */
export interface MessagePlace {
  mailboxId: string;
  messageId: string;
}
