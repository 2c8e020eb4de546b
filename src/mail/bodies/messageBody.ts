import type { FullMessage } from '@/mail/records';

type MessageBody = Pick<FullMessage, 'html' | 'text'>;

/** The body of a message as one text. */
export const prepareMobileMessageHtml = (html: string | readonly string[] | null | undefined): string =>
  typeof html === 'string' ? html : (html ?? []).join('');

/** Whether there is anything to read in the message. */
export function hasRenderableMessageBody(message: MessageBody | null | undefined): boolean {
  if (!message) return false;
  return /\S/.test(prepareMobileMessageHtml(message.html)) || /\S/.test(message.text ?? '');
}

/** Whether the device may store the message: only if the service stores it unencrypted too. */
export function isCacheableMessage(message: FullMessage | null | undefined): message is FullMessage {
  return (
    Boolean(message?.id && message.mailbox) &&
    hasRenderableMessageBody(message) &&
    message?.encrypted !== true &&
    !message?.encryptionType &&
    message?.isEncryptedContent !== true
  );
}
