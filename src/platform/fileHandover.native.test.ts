/*
 * Runs saveFileAs against a device held in memory. One map plays the file system: the faked system
 * dialog adds an empty target document to it, and the faked File class reads from it and appends
 * to it. The dialog's answer and the full-storage flag are shared by all fakes, so they and the
 * map are reset before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { saveFileAs } from './fileHandover.native';

/** A document that another application keeps, such as one in a cloud. */
const cloud = vi.hoisted(() => ({ uri: 'content://cloud/document/7%3A1', answer: -1, isFull: false }));
/**
 * Hoisted because vi.mock factories run before ordinary constants of this module exist.
 */
const files = vi.hoisted(() => new Map<string, Uint8Array>());
const asked = vi.hoisted(() => vi.fn());

vi.mock('react-native-blob-util', () => ({ default: {} }));
vi.mock('expo-sharing', () => ({}));
vi.mock('expo-intent-launcher', () => ({
  ResultCode: { Success: -1 },
  startActivityAsync: async (...wish: unknown[]) => {
    asked(...wish);
    // Any other code means that no document was made, so the map stays as it is.
    if (cloud.answer !== -1) return { resultCode: cloud.answer };
    files.set(cloud.uri, new Uint8Array());
    return { resultCode: cloud.answer, data: cloud.uri };
  },
}));
vi.mock('expo-file-system', () => ({
  FileMode: {},
  File: class {
    constructor(readonly uri: string) {}
    open() {
      const { uri } = this;
      let place = 0;
      return {
        readBytes: (count: number) => {
          // Moves on first, then cuts backwards from the new place. Past the end the piece is
          // shorter or empty.
          place += count;
          return files.get(uri)!.slice(place - count, place);
        },
        writeBytes: (piece: Uint8Array) => {
          if (cloud.isFull) throw new Error('No space left');
          files.set(uri, Buffer.concat([files.get(uri)!, piece]));
        },
        close: () => {},
      };
    }
    delete = () => files.delete(this.uri);
  },
}));

const BYTES = new Uint8Array(1_500_000).fill(7);
const FILE = { path: '/cache/a b#1.bin', name: 'a b#1.bin', mimeType: 'application/zip' };

beforeEach(() => {
  files.clear();
  // The key is the encoded address of FILE.path: blank as %20, "#" as %23.
  files.set('file:///cache/a%20b%231.bin', BYTES);
  Object.assign(cloud, { answer: -1, isFull: false });
});

test('the chosen document holds the whole file, or is taken away again', async () => {
  expect(await saveFileAs(FILE)).toBe(true);
  expect(asked.mock.lastCall?.[1]).toMatchObject({
    type: 'application/zip',
    extra: { 'android.intent.extra.TITLE': 'a b#1.bin' },
  });
  expect(Buffer.compare(files.get(cloud.uri)!, BYTES)).toBe(0);

  cloud.isFull = true;
  await expect(saveFileAs(FILE)).rejects.toThrow('No space left');
  // A failed copy must not leave a partial document behind.
  expect(files.has(cloud.uri)).toBe(false);

  // The storage still counts as full here, so a write would reject instead of giving false.
  cloud.answer = 0;
  expect(await saveFileAs(FILE)).toBe(false);
});
