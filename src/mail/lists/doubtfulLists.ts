import { createOccasion } from '@/platform/occasion';

const doubt = createOccasion('[Mail] The lists could not be read again:');

/** The lists may no longer be what the service has, and no event is going to say so: they have to be read again. */
export const onListsInDoubt = doubt.listen;

export const doubtLists = doubt.announce;
