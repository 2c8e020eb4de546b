import { createOccasion } from '@/platform/occasion';

const sent = createOccasion('[Composer] Something that follows a sent letter failed:');

/** Told each time a letter has been sent. */
export const onLetterSent = sent.listen;

export const announceLetterSent = sent.announce;
