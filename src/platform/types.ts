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

/**
 * Texts of any size that outlive the application. A write that fails, as on a full device, rejects and clears nothing else.
 * Writes of one store are carried out in their order; on the phone each is done before the call returns.
 */
export interface RecordStore {
  readAll: () => Promise<Map<string, string>>;
  read: (key: string) => Promise<string | undefined>;
  write: (key: string, value: string) => Promise<void>;
  remove: (key: string) => Promise<void>;
}

/** What one window alone may do: it ends when it is released, or with its window. */
export interface WindowLock {
  release: () => void;
}

export interface LockWish {
  /** Another window wants the lock: finish what must be finished, then release it. Called once at most. */
  onWanted: () => void;
}

/** A file that leaves the application. */
export interface HandedFile {
  path: string;
  /** What it is called outside: safe as one segment of a path. */
  name: string;
  /** Without parameters. */
  mimeType: string;
}

/** A message as the push service delivers it. Whatever is in `data` came from outside. */
export interface PushMessage {
  messageId?: string;
  /** What the system shows by itself while the application is in the background. */
  notification?: { title?: string; body?: string };
  data?: Record<string, unknown>;
}

export interface ShownNotification {
  /** The same one again takes the place of the first. */
  id?: string;
  title: string;
  body: string;
  channelId: string;
  data: Record<string, unknown>;
  /** A button beside the text, which leaves the application closed. */
  action?: { id: string; title: string };
}

export type NotificationPermissionStatus = 'granted' | 'denied' | 'unknown';

/** A file that another application hands over. */
export interface IncomingFile {
  /** Where its bytes can be read. */
  uri: string;
  /** What the other application calls it: a label, no path. */
  fileName: string;
  /** Bytes, where the device says so. */
  size?: number;
}
