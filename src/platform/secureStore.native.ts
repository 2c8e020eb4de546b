import { getItemAsync, setItem } from 'expo-secure-store';

/** All secrets lie in one item: they are listed, changed and forgotten in one step. */
const ITEM = 'secrets';

let values = new Map<string, string>();

export async function loadSecureStore(): Promise<void> {
  try {
    values = new Map(JSON.parse((await getItemAsync(ITEM)) ?? '[]'));
  } catch (error) {
    console.error('[SecureStore] The stored secrets cannot be read', error);
  }
}

export const getSecureItem = (key: string): string | undefined => values.get(key);

export const getSecureKeys = (): string[] => [...values.keys()];

export function setSecureItem(key: string, value: string): void {
  values.set(key, value);
  store();
}

export function removeSecureItem(key: string): void {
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
