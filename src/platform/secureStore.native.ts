import { getItem, getItemAsync, setItem } from 'expo-secure-store';

/** All secrets lie in one item: they are listed, changed and forgotten in one step. */
const ITEM = 'secrets';

let values = new Map<string, string>();
let isRead = false;

let loading: Promise<void> | undefined;

/** The start begins with it and waits for it later. */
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
 * A key store that failed at the start often answers later: what lies there must neither be written over unread, nor be
 * missing when secrets are listed to be removed.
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

/** What can't be read by now is lost for good, and asked for again. */
function readBeforeWriting(): void {
  readAgain();
  isRead = true;
}

export const getSecureItem = (key: string): string | undefined => values.get(key);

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

/** The value stays good in memory when the device's key store fails; it is asked for again after a restart. */
function store(): void {
  try {
    setItem(ITEM, JSON.stringify([...values]));
  } catch (error) {
    console.error('[SecureStore] A secret could not be stored', error);
  }
}
