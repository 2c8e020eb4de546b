import { createMemoryRecords } from './memoryStore';
import { answerTo } from './pageDatabase';
import type { RecordStore } from './types';

export type { RecordStore } from './types';

const RECORDS = 'records';

const memoryStores = new Map<string, Map<string, string>>();

/**
 * Texts of any size that outlive the application. The browser keeps them in its database, because its local storage
 * holds only five megabytes, about two photos. All windows of the browser share them.
 */
export function openRecordStore(name: string): RecordStore {
  if (typeof indexedDB !== 'undefined') return createDatabaseStore(name);
  const values = memoryStores.get(name) ?? new Map<string, string>();
  memoryStores.set(name, values);
  return createMemoryRecords(values);
}

function createDatabaseStore(name: string): RecordStore {
  let opening: Promise<IDBDatabase> | undefined;

  async function open(): Promise<IDBDatabase> {
    const request = indexedDB.open(`vorlix-${name}`, 1);
    request.onupgradeneeded = () => request.result.createObjectStore(RECORDS);
    const database = await answerTo(request);
    // The browser closes the database when the user clears the site's data. The next call opens it again.
    database.onclose = forget;
    return database;
  }

  function forget(): void {
    opening = undefined;
  }

  /** The database runs the transactions of one store in the order in which they began. */
  async function use<Result>(
    mode: IDBTransactionMode,
    ask: (records: IDBObjectStore) => () => Result,
  ): Promise<Result> {
    opening ??= open();
    // After a failure the next call tries to open it again.
    const database = await opening.catch((error) => {
      forget();
      throw error;
    });
    return new Promise((resolve, reject) => {
      const transaction = database.transaction(RECORDS, mode);
      const getResult = ask(transaction.objectStore(RECORDS));
      // On a full device the requests succeed, but the transaction fails at its end.
      transaction.oncomplete = () => resolve(getResult());
      transaction.onabort = () => reject(transaction.error);
    });
  }

  return {
    readAll: () =>
      use('readonly', (records) => {
        const keys = records.getAllKeys();
        const values: IDBRequest<string[]> = records.getAll();
        return () => new Map(keys.result.map((key, index) => [String(key), values.result[index] ?? '']));
      }),
    read: (key) =>
      use('readonly', (records) => {
        const value: IDBRequest<string | undefined> = records.get(key);
        return () => value.result;
      }),
    write: (key, value) =>
      use('readwrite', (records) => {
        records.put(value, key);
        return () => {};
      }),
    remove: (key) =>
      use('readwrite', (records) => {
        records.delete(key);
        return () => {};
      }),
  };
}
