/*
 * Checks how texts and files reach the Downloads folder, both through the media store and, below
 * API level 29, by direct writes. The mocked native modules all end in one `write` into a map, so
 * both ways can be judged by the same file names. Tests steer them through the shared `folder` and
 * `phone`: refused names, the API level, the answer to the permission request and a full device.
 * Both objects are reset before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { copyToDownloads, writeTextToDownloads } from './downloads.native';

/**
 * The Downloads folder after the application was installed again: it can neither read nor replace files of the previous
 * installation.
 */
const folder = vi.hoisted(() => ({ files: new Map<string, string>(), foreign: new Set<string>() }));
const phone = vi.hoisted(() => ({ apiLevel: 34, answer: 'granted', isFull: false }));

/**
 * Refuses exact names only, so a foreign name with the time added goes through.
 */
function write(name: string, content: string) {
  if (folder.foreign.has(name)) throw new Error('Missing permission');
  folder.files.set(name, content);
}

vi.mock('./files', () => import('./files.native'));
vi.mock('./deviceInfo', () => ({ deviceInfo: phone }));
vi.mock('react-native', () => ({
  PermissionsAndroid: { PERMISSIONS: {}, RESULTS: { GRANTED: 'granted' }, request: async () => phone.answer },
}));
vi.mock('expo-file-system', () => ({
  Directory: class {
    createFile(name: string) {
      return { write: (text: string) => write(name, text) };
    }
  },
  File: class {},
}));
vi.mock('./phoneModule.native', () => ({
  phoneModule: {
    // When a name is taken, the system adds a number to it.
    writeIntoDownloads: async (name: string, text: string) => {
      const free = folder.files.has(name) ? name.replace('.', ' (1).') : name;
      write(free, text);
      return free;
    },
    // Unlike the text above, a copy keeps the name it was given. The source path stands in as the
    // content.
    copyIntoDownloads: async (name: string, path: string) => write(name, path),
  },
}));
vi.mock('react-native-blob-util', () => ({
  default: {
    fs: {
      dirs: { LegacyDownloadDir: '/Download' },
      exists: async (path: string) => folder.files.has(path.slice('/Download/'.length)),
      cp: async (from: string, to: string) => {
        write(to.slice('/Download/'.length), from);
        // Throws after the write, so a partial file is left behind, which the copy has to remove.
        if (phone.isFull) throw new Error('No space left');
      },
      unlink: async (path: string) => void folder.files.delete(path.slice('/Download/'.length)),
      // Every scan fails, so a copy on API level 28 succeeds only if that failure is ignored.
      scanFile: () => Promise.reject(new Error('busy')),
    },
  },
}));

beforeEach(() => {
  folder.files.clear();
  folder.foreign.clear();
  Object.assign(phone, { apiLevel: 34, answer: 'granted', isFull: false });
});

/**
 * The time in milliseconds has 13 digits and differs at each run, so it is replaced before names
 * are compared.
 */
const names = () => [...folder.files.keys()].map((name) => name.replace(/\d{13}/, 'TIME'));

test.each([28, 34])(
  'a text is saved on API level %i even where its name can’t be written',
  async (apiLevel) => {
    phone.apiLevel = apiLevel;
    folder.foreign.add('phrase.txt');
    expect(await writeTextToDownloads('own.txt', 'a')).toBe('own.txt');
    const name = await writeTextToDownloads('phrase.txt', 'words');
    expect(name).toMatch(/^phrase\(\d+\)\.txt$/);
    expect(folder.files.get(name)).toBe('words');
  },
);

test('writing a text resolves to the name that the system gave the file', async () => {
  await writeTextToDownloads('phrase.txt', 'first');
  expect(await writeTextToDownloads('phrase.txt', 'second')).toBe('phrase (1).txt');
  expect(folder.files.get('phrase.txt')).toBe('first');
});

test('a file is saved under its name, with the time added when the name is taken', async () => {
  const save = (name: string) => copyToDownloads({ path: '/cache/file', name, mimeType: 'text/plain' });
  // The dot of `.profile` is its first character and begins no ending, so the time goes after the
  // whole name.
  folder.foreign.add('report.pdf').add('.profile');
  expect(await save('report.pdf')).toBe(true);
  await save('.profile');
  expect(names()).toEqual(['report(TIME).pdf', '.profile(TIME)']);

  phone.apiLevel = 28;
  await save('notes');
  await save('notes');
  expect(names().slice(2)).toEqual(['notes', 'notes(TIME)']);
  phone.isFull = true;
  await expect(save('half')).rejects.toThrow('No space left');
  phone.answer = 'denied';
  expect(await save('more')).toBe(false);
  // The two names from API level 34 and the two `notes` remain. `half` was removed after its
  // failure, and `more` was never written, because the permission was denied first.
  expect(folder.files.size).toBe(4);
});
