import { createOccasion } from '@/platform/occasion';

const doubt = createOccasion('[Mail] The lists could not be read again:');

/**
 * A change was refused, undone or never answered. What is listed since may differ from what the service has, and no event is
 * going to say so: the lists have to be read again.
 */
export const onListsInDoubt = doubt.listen;

export const doubtLists = doubt.announce;
