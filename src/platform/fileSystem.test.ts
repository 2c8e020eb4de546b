/*
 * Exercises fileSystem through real writes below the caches folder. The first test takes files
 * through their whole life, with names and addresses that need encoding. The second covers the
 * noted times of last use, which are kept apart from the files and merged into mtime.
 */
import { expect, test } from 'vitest';
import { fileSystem } from './fileSystem';

const { CachesDirectoryPath: caches } = fileSystem;

test('files are written, listed, moved and removed with their folders', async () => {
  const folder = `${caches}/a/b`;
  await fileSystem.mkdir(folder);
  // The second call must not reject, because mkdir skips a folder that exists.
  await fileSystem.mkdir(folder);
  // Values wrap at 256, so index 37 gives 259 and is stored as 3. All byte values occur, which
  // plain text would not cover.
  const bytes = Buffer.from(Uint8Array.from({ length: 100_000 }, (_, index) => index * 7)).toString('base64');
  await fileSystem.writeFile(`${folder}/Счёт #5 50%.bin`, bytes, 'base64');
  await fileSystem.copyFile(`${folder}/Счёт #5 50%.bin`, `${folder}/copy`);
  await fileSystem.moveFile(`${folder}/copy`, `${folder}/moved`);
  await fileSystem.copyFile('data:text/plain,picked', `${folder}/picked`);

  expect(
    await fileSystem.readFile(
      `file://${encodeURI(folder)}/%D0%A1%D1%87%D1%91%D1%82%20%235%2050%25.bin`,
      'base64',
    ),
  ).toBe(bytes);
  expect(await fileSystem.readFile(`${folder}/picked`, 'utf8')).toBe('picked');
  // The name "copy" must be gone after the move.
  expect((await fileSystem.readDir(folder)).map(({ path, size }) => [path, size])).toEqual([
    [`${folder}/Счёт #5 50%.bin`, 100_000],
    [`${folder}/moved`, 100_000],
    [`${folder}/picked`, 6],
  ]);
  expect((await fileSystem.readDir(`${caches}/a`)).map((entry) => entry.isDirectory())).toEqual([true]);

  await fileSystem.unlink(`${caches}/a`);
  expect(await fileSystem.exists(folder)).toBe(false);
  await expect(fileSystem.stat(folder)).rejects.toThrow();
  await expect(fileSystem.readDir(folder)).rejects.toThrow();
});

test('the last use of a file is remembered until the file is removed', async () => {
  const used = new Date('2100-01-01');
  const old = new Date('2000-01-01');
  // "xy" begins like "x" but doesn't lie in it. Removing the folder "x" must leave its note alone.
  const paths = [`${caches}/x/file`, `${caches}/xy`];
  for (const path of paths) {
    await fileSystem.touch(path, used);
    // A note creates no file.
    await expect(fileSystem.stat(path)).rejects.toThrow();
    await fileSystem.writeFile(path, 'text', 'utf8');
  }
  const readTimes = async () => Promise.all(paths.map(async (path) => (await fileSystem.stat(path)).mtime));
  // The noted time lies in the future, so it wins over the time of writing.
  expect(await readTimes()).toEqual([used, used]);

  await fileSystem.touch(paths[0]!, old);
  // The later time counts: a note from 2000 can't make a newly written file look old.
  expect((await readTimes())[0]!.getTime()).toBeGreaterThan(old.getTime());

  // Noted again, so that removing the folder has a late time to forget.
  await fileSystem.touch(paths[0]!, used);
  await fileSystem.unlink(`${caches}/x`);
  await fileSystem.writeFile(paths[0]!, 'text', 'utf8');
  const [forgotten, kept] = await readTimes();
  expect(forgotten!.getTime()).toBeLessThan(used.getTime());
  expect(kept).toEqual(used);
});
