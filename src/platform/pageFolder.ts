/** The part of the browser's file system that is used here. Its handles match these types. */
export interface PageFile {
  readonly kind: 'file';
  readonly name: string;
  getFile: () => Promise<File>;
  /** The file changes when the stream closes. An aborted stream changes nothing. */
  createWritable: () => Promise<WritableStream<Uint8Array>>;
}

export interface PageFolder {
  readonly kind: 'directory';
  readonly name: string;
  getFileHandle: (name: string, options?: { create: boolean }) => Promise<PageFile>;
  getDirectoryHandle: (name: string, options?: { create: boolean }) => Promise<PageFolder>;
  removeEntry: (name: string, options?: { recursive: boolean }) => Promise<void>;
  values: () => AsyncIterable<PageFile | PageFolder>;
}

let root: Promise<PageFolder> | undefined;

/**
 * The page's own folder in the browser. Browsers offer none to pages without HTTPS and in some private windows: files
 * then live until the page is closed.
 */
export function findPageFolder(): Promise<PageFolder> {
  root ??= openPageFolder().catch(() => createMemoryFolder(''));
  return root;
}

async function openPageFolder(): Promise<PageFolder> {
  return (await navigator.storage.getDirectory()) as unknown as PageFolder;
}

function createMemoryFile(name: string): PageFile {
  let file = new File([], name);
  return {
    kind: 'file',
    name,
    getFile: async () => file,
    createWritable: async () => {
      const chunks: BlobPart[] = [];
      return new WritableStream({
        write: (chunk) => {
          chunks.push(chunk as BlobPart);
        },
        close: () => {
          file = new File(chunks, name);
        },
      });
    },
  };
}

function createMemoryFolder(name: string): PageFolder {
  const entries = new Map<string, PageFile | PageFolder>();
  const missing = (entry: string) => new DOMException(`Nothing is called "${entry}" here`, 'NotFoundError');

  async function find<Entry extends PageFile | PageFolder>(
    kind: Entry['kind'],
    entryName: string,
    create: (() => Entry) | undefined,
  ): Promise<Entry> {
    const entry = entries.get(entryName) ?? create?.();
    if (entry?.kind !== kind) throw missing(entryName);
    entries.set(entryName, entry);
    return entry as Entry;
  }

  return {
    kind: 'directory',
    name,
    getFileHandle: (entry, options) =>
      find<PageFile>('file', entry, options?.create ? () => createMemoryFile(entry) : undefined),
    getDirectoryHandle: (entry, options) =>
      find<PageFolder>('directory', entry, options?.create ? () => createMemoryFolder(entry) : undefined),
    removeEntry: async (entry) => {
      if (!entries.delete(entry)) throw missing(entry);
    },
    values: async function* () {
      yield* [...entries.values()];
    },
  };
}
