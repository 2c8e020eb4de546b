/**
 * Small values by key that outlive the application. Reads give `undefined` for an absent key.
 * Every call may throw (storage full, damaged or forbidden), opening too.
 */
export interface KeyValueStore {
  getString: (key: string) => string | undefined;
  getNumber: (key: string) => number | undefined;
  getBoolean: (key: string) => boolean | undefined;
  set: (key: string, value: string | number | boolean) => void;
  remove: (key: string) => void;
  clearAll: () => void;
  getAllKeys: () => string[];
  /** Bytes that the store takes on the device. */
  readonly size: number;
  /** Gives space of removed values back to the device. */
  trim: () => void;
}

/** A file that leaves the application. */
export interface HandedFile {
  path: string;
  /** What it is called outside: safe as one segment of a path. */
  name: string;
  /** Without parameters. */
  mimeType: string;
}
