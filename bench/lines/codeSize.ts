/*
 * Builds the browser application and adds up the size of its scripts, split into those that the
 * page names itself and those that load later. No browser runs for it.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { buildPage } from '../../scripts/page.mjs';
import type { Line } from '../measure';

/**
 * Packs each file by itself, as files that are fetched one by one can't share their compression. A
 * megabyte is a million bytes here, and an empty list gives 0.00.
 */
const describe = (files: Buffer[]) => {
  const toMegabytes = (bytes: number) => (bytes / 1e6).toFixed(2);
  const packed = files.map((file) => gzipSync(file).length);
  const sum = (sizes: number[]) => sizes.reduce((a, b) => a + b, 0);
  return `${toMegabytes(sum(files.map(({ length }) => length)))} MB (${toMegabytes(sum(packed))} MB packed)`;
};

export const line: Line = {
  title: 'Code of the browser application',
  async measure() {
    const root = await buildPage();
    const page = readFileSync(join(root, 'index.html'), 'utf8');
    const folder = join(root, '_expo/static/js/web');
    // A script whose name stands in `index.html` counts as loaded at the start. Whatever else lies
    // in the folder counts as later.
    const files = readdirSync(folder).map((name) => ({
      isFirst: page.includes(name),
      code: readFileSync(join(folder, name)),
    }));
    const [first, later] = [true, false].map((isFirst) =>
      describe(files.filter((file) => file.isFirst === isFirst).map(({ code }) => code)),
    );
    return `${first} at the start, ${later} when it is needed`;
  },
};
