import { expect, test, vi } from 'vitest';
import { writeTextToDownloads } from './downloads.native';

/** Downloads as a new installation sees it: a name left by the one before can be neither read nor written. */
const folder = vi.hoisted(() => ({ files: new Map<string, string>(), foreign: 'phrase.txt' }));

vi.mock('react-native', () => ({}));
vi.mock('expo-file-system', () => ({
  Directory: class {
    createFile(name: string) {
      return {
        write: (text: string) => {
          if (name === folder.foreign) throw new Error('Missing permission');
          folder.files.set(name, text);
        },
      };
    }
  },
  File: class {},
}));

test('a text is saved even where its name belongs to an earlier installation', async () => {
  expect(await writeTextToDownloads('own.txt', 'a')).toBe('own.txt');
  const name = await writeTextToDownloads('phrase.txt', 'words');
  expect(name).toMatch(/^phrase\(\d+\)\.txt$/);
  expect(folder.files.get(name)).toBe('words');
});
