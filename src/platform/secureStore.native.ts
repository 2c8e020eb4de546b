import { getItem, getItemAsync, setItem } from 'expo-secure-store';

/** All secrets lie in one item, so that they can be listed, changed and removed in one step. */
const ITEM = 'secrets';

let values = new Map<string, string>();
let isRead = false;

let loading: Promise<void> | undefined;

/** Called at the start, which awaits it later. */
export const loadSecureStore = (): Promise<void> => {
  loading ??= load();
  return loading;
};

async function load(): Promise<void> {
  try {
    values = new Map(parse(await getItemAsync(ITEM)));
    isRead = true;
  } catch (error) {
    console.error('[SecureStore] The stored secrets cannot be read', error);
  }
}

const parse = (stored: string | null): [string, string][] => JSON.parse(stored ?? '[]');

/**
 * A key store that failed at the start often works later. Its secrets must not be overwritten unread, and must be in
 * the list when all are removed.
 */
function readAgain(): void {
  if (isRead) return;
  try {
    values = new Map([...parse(getItem(ITEM)), ...values]);
    isRead = true;
  } catch (error) {
    console.warn('[SecureStore] The stored secrets still cannot be read', error);
  }
}

/** Secrets that still can't be read are overwritten. The user signs in again. */
function readBeforeWriting(): void {
  readAgain();
  isRead = true;
}

export const getSecureItem = (key: string): string | undefined => values.get(key);

export const isSecureItemUnread = (key: string): boolean => !isRead && !values.has(key);

export function getSecureKeys(): string[] {
  readAgain();
  return [...values.keys()];
}

export function setSecureItem(key: string, value: string): void {
  readBeforeWriting();
  values.set(key, value);
  store();
}

export function removeSecureItem(key: string): void {
  readBeforeWriting();
  if (values.delete(key)) store();
}

/** When the device's key store fails, the value stays in memory. After a restart the user is asked for it again. */
function store(): void {
  try {
    setItem(ITEM, JSON.stringify([...values]));
  } catch (error) {
    console.error('[SecureStore] A secret could not be stored', error);
  }
}
