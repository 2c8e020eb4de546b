import { createListeners } from '@/platform/listeners';

const doubt = createListeners('[Mail] The lists could not be read again:');

/**
 * A change was refused, undone or got no answer. The lists may then differ from the service without an event that says
 * so: the listener reads them again.
 */
export const onListsInDoubt = doubt.listen;

export const doubtLists = doubt.announce;

const done = createListeners('[Mail] The lists could not follow a change:');

/**
 * The service has moved or deleted mail for this device. Its events tell what else has changed in the lists. Without a
 * connection for events, the listener reads them again.
 */
export const onChangeDone = done.listen;

export const announceChangeDone = done.announce;
