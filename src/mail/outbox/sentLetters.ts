import { createListeners } from '@/platform/listeners';

const sent = createListeners('[Composer] Something that follows a sent letter failed:');

/** Calls the listener each time a letter was sent. */
export const onLetterSent = sent.listen;

export const announceLetterSent = sent.announce;
