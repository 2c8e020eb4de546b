import { storeSurely } from './deviceCache';
import { foreignChanges } from './foreignChanges';
import { answerTo } from './pageDatabase';
import { findPageStorage } from './pageStorage';

const PREFIX = 'secure/';
const DATABASE = 'vorlix-secure-store';

const values = new Map<string, string>();

/** The key and the storage for encrypted values. Undefined when the browser lacks either: nothing is written then. */
let vault: { area: Storage; key: CryptoKey } | undefined;
let loading: Promise<void> | undefined;

/**
 * Secrets by key: account passwords and tokens. Reads and writes are synchronous and use a copy in memory, which must
 * be loaded first. A value that can't be decrypted reads as absent. In the browser each value lies encrypted in local
 * storage. No script can export the encryption key.
 */
export const loadSecureStore = (): Promise<void> => {
  loading ??= load();
  return loading;
};

async function load(): Promise<void> {
  const area = findPageStorage();
  if (!area) return;
  try {
    await withinPatience(loadEncryptionKey().then((key) => openVault(area, key)));
  } catch (error) {
    console.warn('[SecureStore] No secret is stored before the key database answers', error);
  }
}

/**
 * When the database is slow, the application has started without it. Secrets that were set meanwhile are stored now.
 */
async function openVault(area: Storage, key: CryptoKey): Promise<void> {
  vault = { area, key };
  window.addEventListener('storage', (event) => {
    if (event.key === null) values.clear();
    else if (event.key.startsWith(PREFIX)) void takeStored(event.key.slice(PREFIX.length));
  });
  const stored = new Set(listStored(area));
  // Stored values are kept: this session couldn't read them, and may have created a new key for the same purpose.
  for (const [name, value] of values) if (!stored.has(name)) void store(name, value);
  await Promise.all([...stored].filter((name) => !values.has(name)).map(takeStored));
}

const listStored = (area: Storage | null | undefined): string[] =>
  Object.keys(area ?? {})
    .filter((name) => name.startsWith(PREFIX))
    .map((name) => name.slice(PREFIX.length));

export const getSecureItem = (key: string): string | undefined => values.get(key);

/** Whether a value is stored that this window hasn't decrypted yet, or can't decrypt. */
export const isSecureItemUnread = (key: string): boolean =>
  !values.has(key) && findPageStorage()?.getItem(PREFIX + key) != null;

/** Includes the keys of values that can't be decrypted: when secrets are removed, all must be found. */
export function getSecureKeys(): string[] {
  return [...new Set([...values.keys(), ...listStored(findPageStorage())])];
}

export function setSecureItem(key: string, value: string): void {
  values.set(key, value);
  void store(key, value);
}

export function removeSecureItem(key: string): void {
  values.delete(key);
  findPageStorage()?.removeItem(PREFIX + key);
}

/** Values of this window that are being encrypted. They will replace what another window stores meanwhile. */
const sealing = new Map<string, string>();

async function store(key: string, value: string): Promise<void> {
  if (!vault) return;
  const { area } = vault;
  sealing.set(key, value);
  try {
    const sealed = await seal(vault.key, key, value);
    // While it was encrypted, the value may have been replaced or removed.
    if (values.get(key) === value) storeSurely(() => area.setItem(PREFIX + key, sealed));
  } catch (error) {
    console.error('[SecureStore] A secret could not be stored', error);
  } finally {
    if (sealing.get(key) === value) sealing.delete(key);
  }
}

/** Updates the copy in memory from storage, after a start or a change by another window. */
async function takeStored(key: string): Promise<void> {
  if (!vault || sealing.has(key)) return;
  const before = values.get(key);
  const sealed = vault.area.getItem(PREFIX + key);
  const value = sealed === null ? undefined : await open(vault.key, key, sealed);
  // While it was decrypted, either window may have set another value.
  if (values.get(key) !== before || vault.area.getItem(PREFIX + key) !== sealed) return;
  if (sealed === null) values.delete(key);
  else if (value !== undefined) values.set(key, value);
  if (values.get(key) !== before) foreignChanges.announce();
}

/** The name is authenticated with the value, so that a value can't be moved to another account's name. */
const algorithm = (iv: Uint8Array<ArrayBuffer>, name: string) => ({
  name: 'AES-GCM',
  iv,
  additionalData: new TextEncoder().encode(name),
});

async function seal(key: CryptoKey, name: string, value: string): Promise<string> {
  const iv = crypto.getRandomValues(new Uint8Array(12));
  const encrypted = await crypto.subtle.encrypt(algorithm(iv, name), key, new TextEncoder().encode(value));
  return [...iv, ...new Uint8Array(encrypted)].map((byte) => byte.toString(16).padStart(2, '0')).join('');
}

async function open(key: CryptoKey, name: string, sealed: string): Promise<string | undefined> {
  try {
    const bytes = Uint8Array.from(sealed.match(/../g) ?? [], (pair) => Number.parseInt(pair, 16));
    const decrypted = await crypto.subtle.decrypt(algorithm(bytes.slice(0, 12), name), key, bytes.slice(12));
    return new TextDecoder().decode(decrypted);
  } catch {
    return undefined;
  }
}

/** Some browsers never answer a request for a database, and the application can't show itself before this ends. */
const PATIENCE_MS = 2000;

function withinPatience<Value>(work: Promise<Value>): Promise<Value> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('The key database does not answer')), PATIENCE_MS);
    work.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}

async function loadEncryptionKey(): Promise<CryptoKey> {
  const opening = indexedDB.open(DATABASE, 1);
  opening.onupgradeneeded = () => opening.result.createObjectStore('keys');
  const database = await answerTo(opening);
  try {
    // Only the first start writes. A transaction that may write waits for the disk.
    const keys = database.transaction('keys').objectStore('keys');
    const known: CryptoKey | undefined = await answerTo(keys.get('values'));
    return known ?? (await agreeOnKey(database));
  } finally {
    database.close();
  }
}

/** Tabs that start at the same time agree on one key: the first transaction stores its key, the others read it. */
async function agreeOnKey(database: IDBDatabase): Promise<CryptoKey> {
  const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ]);
  return new Promise<CryptoKey>((resolve, reject) => {
    const transaction = database.transaction('keys', 'readwrite', { durability: 'strict' });
    const keys = transaction.objectStore('keys');
    const existing: IDBRequest<CryptoKey | undefined> = keys.get('values');
    existing.onsuccess = () => {
      if (!existing.result) keys.put(fresh, 'values');
    };
    transaction.oncomplete = () => resolve(existing.result ?? fresh);
    transaction.onabort = () => reject(transaction.error);
  });
}
