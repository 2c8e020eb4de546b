import type { MessageRow } from '@/mail/records';
import { createListeners } from '@/platform/listeners';

const created = createListeners<[MessageRow]>('[WebSocket] Something that follows a new message failed:');

/**
 * Calls the listener each time the service announces a message of the account on screen: one that has arrived, a draft,
 * or a copy in Sent Mail. The same message may be announced again.
 */
export const onMessageCreated = created.listen;

export const announceCreatedMessage = created.announce;
