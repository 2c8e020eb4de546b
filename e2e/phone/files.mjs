/*
 * Keeps the phone's files in a map from full path to entry, without a tree: a folder is an entry
 * of its own, and its contents are the paths that begin with it. Most functions take a callback
 * and answer through `later`, others return promises, and both kinds work on the same map.
 * Downloads use the cookies from `stores`, which the client in `expoModules.mjs` shares.
 */
import { buffer } from 'node:stream/consumers';
import { send } from './http.mjs';

const missing = (path) => `failed to stat path \`${path}\` because it does not exist or it is not a folder`;
/**
 * `/caches/a.jpg` gives `/caches`, and `/caches` gives the empty path, which is the root.
 */
const getParent = (path) => path.slice(0, path.lastIndexOf('/'));
/** A file that another application shares. Every `content://` address has it. */
const LENT = { type: 'file', data: new Uint8Array(1024) };

/** The phone's files, as react-native-blob-util reaches them. At first there are only the system's folders. */
export function createFiles({ stores, later, emit }) {
  const files = stores.get('files') ?? stores.set('files', new Map()).get('files');
  const cookies = stores.get('cookies') ?? stores.set('cookies', new Map()).get('cookies');
  const folder = { type: 'directory', data: [] };
  // Runs at every start and leaves other entries alone. The folders share one entry, so its empty
  // `data` must not be changed.
  for (const path of ['', '/caches', '/documents', '/downloads']) files.set(path, folder);

  // A stored entry goes first, so a document saved under a `content:` address keeps its own bytes.
  const find = (path) => files.get(path) ?? (path.startsWith('content:') ? LENT : undefined);
  const describe = (path) => {
    const { type, data } = find(path);
    const filename = path.slice(path.lastIndexOf('/') + 1);
    return { filename, path, type, size: String(data.length), lastModified: String(Date.now()) };
  };
  // Finds entries at every depth. The slash keeps `/caches2` out of the contents of `/caches`.
  const listWithin = (path) => [...files.keys()].filter((name) => name.startsWith(`${path}/`));
  const write = (path, data) => {
    if (find(getParent(path))?.type !== 'directory') throw new Error(`${path} has no folder`);
    files.set(path, { type: 'file', data });
  };
  /** The library's callbacks take the error first, then the result. */
  const answering =
    (task) =>
    (...values) => {
      // The callback is the last argument, whatever their number. The task has to be synchronous,
      // because a promise would be passed on as the result.
      const answer = values.pop();
      later(() => {
        let results;
        try {
          results = [null, task(...values)];
        } catch (error) {
          results = [error.message];
        }
        answer(...results);
      });
    };
  const demand = (path) => {
    if (!find(path)) throw new Error(missing(path));
  };
  const move = (from, to) => {
    demand(from);
    // Writing comes before deleting, so a missing target folder leaves the source in place.
    write(to, find(from).data);
    files.delete(from);
    return true;
  };

  const downloads = new Map();
  async function download({ path }, taskId, method, url, headers, _body, answer) {
    try {
      const sent = send(url, { method, headers, cookies });
      // Stored before the answer arrives, so that `cancelRequest` can find it.
      downloads.set(taskId, sent);
      const received = await sent.answer;
      const info = { taskId, state: '2', status: received.statusCode, headers: received.headers };
      const response = { ...info, redirects: [url], timeout: false, respType: '' };
      // The state with status and headers is sent before the body is read. The status isn't
      // checked, so the body of an error page is saved as well.
      emit('ReactNativeBlobUtilState', response);
      write(path, new Uint8Array(await buffer(received)));
      answer(null, 'path', path, response);
    } catch (error) {
      answer(error.message, null, null);
    }
  }

  return {
    getConstants: () => ({ CacheDir: '/caches', DocumentDir: '/documents', LegacyDownloadDir: '/downloads' }),
    async mkdir(path) {
      if (files.has(path)) throw new Error(`Folder '${path}' already exists`);
      // Creates missing parents too: for `/documents/a/b` it adds that path and `/documents/a`,
      // then stops at `/documents`.
      for (let made = path; !files.has(made); made = getParent(made)) files.set(made, folder);
      return true;
    },
    // This callback has no place for an error: it gets whether the path exists and whether it is a
    // folder.
    exists: (path, answer) => later(() => answer(files.has(path), files.get(path)?.type === 'directory')),
    stat: answering((path) => {
      demand(path);
      return describe(path);
    }),
    lstat: answering((path) => {
      demand(path);
      return listWithin(path)
        .filter((name) => getParent(name) === path)
        .map(describe);
    }),
    unlink: answering((path) => {
      if (!files.has(path)) throw new Error(`Failed to delete '${path}'`);
      // The map has no tree, so the contents of a folder have to be deleted one by one.
      for (const name of [path, ...listWithin(path)]) files.delete(name);
      return true;
    }),
    cp: answering((from, to) => {
      demand(from);
      write(to, find(from).data);
      return true;
    }),
    mv: answering(move),
    async readFile(path, encoding) {
      demand(path);
      const { data } = find(path);
      if (encoding !== 'base64') return new TextDecoder().decode(data);
      // `btoa` takes characters up to code 255, so each byte becomes one character.
      return btoa(Array.from(data, (byte) => String.fromCharCode(byte)).join(''));
    },
    async writeFile(path, encoding, text) {
      const data =
        encoding === 'base64'
          ? Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0))
          : new TextEncoder().encode(text);
      write(path, data);
      return data.length;
    },
    fetchBlob: (...values) => void download(...values),
    cancelRequest(taskId, answer) {
      // An unknown or finished task is no error, and the callback is answered either way.
      downloads.get(taskId)?.cancel();
      later(() => answer(null, taskId));
    },
  };
}
