/*
 * Builds the application and an empty one, and compares the gzipped size of their scripts; the
 * browser takes no part.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { buildPage } from '../../scripts/page.mjs';
import type { Line } from '../measure';

/** Kilobytes of code that the browser downloads. */
function codeSize(folder: string): number {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((file) =>
    file.endsWith('.js'),
  );
  // Each file is compressed by itself, and a kilobyte has 1000 bytes: files of 1500 and 2500
  // compressed bytes give 4.
  return files.reduce((sum, file) => sum + gzipSync(readFileSync(join(folder, file))).length / 1000, 0);
}

export const line: Line = {
  title: 'Code, compressed',
  async measure() {
    const [size, emptySize] = [codeSize(await buildPage()), codeSize(await buildPage('bench/empty'))];
    return `${size.toFixed()} KB, ${emptySize.toFixed()} KB in an empty application`;
  },
};
