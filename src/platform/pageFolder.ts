/** What files need of the browser's own file system. Its handles have the same form. */
export interface PageFile {
  readonly kind: 'file';
  readonly name: string;
  getFile: () => Promise<File>;
  /** The file changes when the stream closes, all at once; a stream that breaks off changes nothing. */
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
 * The folder that belongs to the page. Browsers offer none to a page that wasn't fetched securely and to some private
 * windows: files then live until the page is left.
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
