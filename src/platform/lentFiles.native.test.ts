/*
 * Tests how files lent by other applications are copied, released and swept, against a simulated
 * phone. The mocks of the file system and the phone module share one map from path to time of
 * change, so a copy made by one can be listed or removed by the other. The end of an address
 * decides how the other application behaves, and waiting only moves a simulated clock.
 */
import { beforeEach, expect, test, vi } from 'vitest';

const MB = 1024 * 1024;
const phone = vi.hoisted(() => ({
  files: new Map<string, number>(),
  asked: [] as { address: string; patience: number }[],
  now: 0,
}));

vi.mock('./files', () => ({
  deviceFiles: {
    cachesPath: '/cache',
    // Rejects to show that copying goes on when the folder can't be created.
    createFolder: async () => Promise.reject(new Error('It is there')),
    remove: async (path: string) => {
      if (!phone.files.delete(path)) throw new Error('No such file');
    },
    list: async (folder: string) =>
      [...phone.files].flatMap(([path, modifiedAt]) =>
        path.startsWith(`${folder}/`) ? [{ path, modifiedAt }] : [],
      ),
  },
}));
/** Another application. Its file may be missing, or very large, or the application may not answer. */
vi.mock('./phoneModule.native', () => ({
  phoneModule: {
    takeLentFile: async (address: string, path: string, largest: number, patience: number) => {
      phone.asked.push({ address, patience });
      if (address.endsWith('gone')) throw new Error('No such file');
      if (address.endsWith('asleep')) {
        phone.now += patience;
        throw new Error('The file did not arrive in time');
      }
      const size = address.endsWith('film') ? 90 * MB : 3;
      if (size <= largest) phone.files.set(path, Date.now());
      return { name: 'a/b.txt', size };
    },
  },
}));

beforeEach(() => {
  // The copy counter and the mark that a sweep has run live in module variables, so each test
  // imports the modules afresh.
  vi.resetModules();
  phone.files.clear();
  phone.asked.length = 0;
  vi.spyOn(performance, 'now').mockImplementation(() => phone.now);
});

test('files are copied one after the other, and only the first that never arrives gets a full minute', async () => {
  const { takeLentFiles } = await import('./lentFiles.native');
  const addresses = ['photo', 'gone', 'asleep', 'asleep', 'film', 'photo'].map(
    (name) => `content://a/${name}`,
  );
  const taken = await takeLentFiles(addresses);
  expect(taken.map(({ status }) => status)).toEqual([
    ...['fulfilled', 'rejected', 'rejected', 'rejected', 'fulfilled', 'fulfilled'],
  ]);
  // "gone" fails without moving the clock, so the next file still gets 60 seconds. The first
  // "asleep" uses up all 60, and from then on each file gets 5.
  expect(phone.asked.map(({ patience }) => patience / 1000)).toEqual([60, 60, 60, 5, 5, 5]);
  // Only its size is reported. It was not copied to the phone.
  expect(taken[4]).toMatchObject({ value: { uri: 'content://a/film', size: 90 * MB } });
  // Both copies of "photo" are there: the counter in their names keeps them apart even within the
  // same millisecond.
  expect(phone.files.size).toBe(2);
});

test('when a letter is done its copies are removed, and no other file', async () => {
  const { releaseLentFiles, takeLentFiles } = await import('./lentFiles.native');
  const [copy] = await takeLentFiles(['content://a/photo']);
  const uri = copy?.status === 'fulfilled' ? copy.value.uri : '';
  phone.files
    .set('/cache/ImagePicker/boat one.jpg', 0)
    .set('/cache/attachments/report.pdf', 0)
    .set('/data/keys', 0);
  // The copy is listed twice, so its second removal fails, which must not stop the others. The
  // path with dots begins like a copy's, but its parent folder is neither of the two that hold
  // copies.
  await releaseLentFiles([
    ...[uri, uri, 'file:///cache/ImagePicker/boat%20one.jpg', 'content://a/film'],
    ...['file:///cache/attachments/report.pdf', 'file:///cache/picked/../../data/keys', ''],
  ]);
  expect([...phone.files.keys()]).toEqual(['/cache/attachments/report.pdf', '/data/keys']);
});

test('the next start removes old copies, but none that a letter needs or the camera has just made', async () => {
  const { sweepLentFiles } = await import('./lentFiles.native');
  const yesterday = Date.now() - 24 * 60 * 60_000;
  const old = [
    '/cache/picked/1-1',
    '/cache/picked/1-2',
    '/cache/ImagePicker/a.jpg',
    '/cache/attachments/b.pdf',
  ];
  for (const path of old) phone.files.set(path, yesterday);
  phone.files.set('/cache/ImagePicker/new.jpg', Date.now());
  await sweepLentFiles(['file:///cache/picked/1-2']);
  const left = ['/cache/picked/1-2', '/cache/attachments/b.pdf', '/cache/ImagePicker/new.jpg'];
  expect([...phone.files.keys()]).toEqual(left);
  // Nothing is needed now, and "1-2" is a day old, far past the limit of one hour. It stays
  // because a second sweep returns at once.
  await sweepLentFiles([]);
  expect([...phone.files.keys()]).toEqual(left);
});
