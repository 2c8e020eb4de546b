import { createListeners } from './listeners';

/** Told when this window can read what another one has stored. Encrypted values first have to be decrypted. */
export const foreignChanges = createListeners('[Storage] A change by another window was not followed:');
