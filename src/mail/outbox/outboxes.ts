import type { MessageRow } from '@/mail/records';
import type { StoreAccess } from '@/store/state';
import type { Outbox } from './outbox';

/** The application has one store and one outbox; tests have several. */
const byStore = new WeakMap<StoreAccess['getState'], Outbox>();
let latest: Outbox | undefined;

export const findOutbox = ({ getState }: Pick<StoreAccess, 'getState'>): Outbox | undefined =>
  byStore.get(getState);

export function provideOutbox({ getState }: Pick<StoreAccess, 'getState'>, outbox: Outbox): Outbox {
  byStore.set(getState, outbox);
  latest = outbox;
  return outbox;
}

/** Resolves when every letter was sent or stored, as far as that is possible now. */
export const finishLetters = async (): Promise<void> => latest?.finish();

/** The service has announced a message, which may be a copy of a letter. */
export const followCopies = (row: MessageRow): void => latest?.followCopies(row);

/** How many letters of the account lie on this device alone, after other windows have saved and sent theirs. */
export async function countUnsavedLetters(userId: string): Promise<number> {
  await latest?.finishElsewhere(userId);
  return latest?.count(userId) ?? 0;
}

/** Deletes the account's letters from this device. The caller asks the user before. */
export const dropUnsavedLetters = async (userId: string): Promise<void> => latest?.drop(userId);
