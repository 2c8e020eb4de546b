/**
 * Small values by key that outlive the application. Reads return `undefined` for a missing key. Every call may throw,
 * also the opening: the storage may be full, damaged or forbidden.
 */
export interface KeyValueStore {
  getString: (key: string) => string | undefined;
  getNumber: (key: string) => number | undefined;
  getBoolean: (key: string) => boolean | undefined;
  set: (key: string, value: string | number | boolean) => void;
  remove: (key: string) => void;
  clearAll: () => void;
  getAllKeys: () => string[];
  /** The store's size on the device, in bytes. */
  readonly size: number;
  /** Frees the space of removed values. */
  trim: () => void;
}

/**
 * Texts of any size that outlive the application. When a write fails, for example on a full device, it rejects and
 * other records stay. Writes of one store happen in the order of the calls. On the phone each is done before the call
 * returns.
 */
export interface RecordStore {
  readAll: () => Promise<Map<string, string>>;
  read: (key: string) => Promise<string | undefined>;
  write: (key: string, value: string) => Promise<void>;
  remove: (key: string) => Promise<void>;
}

/** A lock that only one window can hold. It ends when it is released or its window closes. */
export interface WindowLock {
  release: () => void;
}

export interface LockWish {
  /**
   * Another window wants the lock: finish the work that must not be interrupted, then release it. Called at most once.
   */
  onWanted: () => void;
}

/** A file that leaves the application. */
export interface HandedFile {
  path: string;
  /** The file's name outside of the application. It is safe as one segment of a path. */
  name: string;
  /** Without parameters. */
  mimeType: string;
  /** The character set of a text, if its sender names one. */
  charset?: string;
}

/** A message as the push service delivers it. `data` is untrusted. */
export interface PushMessage {
  messageId?: string;
  /** The text that the system itself shows while the application is in the background. */
  notification?: { title?: string; body?: string };
  data?: Record<string, unknown>;
}

export interface ShownNotification {
  /** A new notification with the same id replaces the old one. */
  id?: string;
  title: string;
  body: string;
  channelId: string;
  data: Record<string, unknown>;
  /** A button below the text. Pressing it doesn't open the application. */
  action?: { id: string; title: string };
}

export type NotificationPermissionStatus = 'granted' | 'denied' | 'unknown';

/** A file that another application hands over. */
export interface IncomingFile {
  /** The address under which it can be read. */
  uri: string;
  /** The other application's name for it: a label, not a path. */
  fileName: string;
  /** In bytes, if the device knows it. */
  size?: number;
}
