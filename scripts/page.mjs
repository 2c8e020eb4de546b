import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { step } from './run.mjs';

function listFiles(folder, recursive) {
  return readdirSync(folder, { recursive, withFileTypes: true })
    .filter((file) => file.isFile() && !file.name.includes('.test.'))
    .map((file) => join(file.parentPath, file.name));
}

/** Fingerprint of everything that the page is built from. Settings and the lock file lie at the top of the project. */
function fingerprint(root) {
  const folders = ['src', 'public', root].filter((folder) => folder !== '.' && existsSync(folder));
  const files = [...listFiles('.', false), ...folders.flatMap((folder) => listFiles(folder, true))].sort();
  const hash = createHash('sha256');
  for (const file of files) hash.update(`${file}\n`).update(readFileSync(file));
  return hash.digest('hex');
}

/**
 * Builds the page whose entry is the `index` file of this folder, unless nothing has changed since the last build.
 * Returns the folder of the result. The application's entry is at the top of the project. Tests and benchmarks have
 * their own.
 */
export async function buildPage(root = '.') {
  const folder = join('.build', root === '.' ? 'app' : root.replaceAll('/', '-'));
  const stamp = `${folder}.sha256`;
  const current = fingerprint(root);
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === current) return folder;
  rmSync(stamp, { force: true });
  const name = root === '.' ? 'the application' : root;
  await step(
    `Building ${name} for the browser`,
    `The browser build of ${name} failed.`,
    'expo',
    ['export', '--platform', 'web', '--output-dir', folder],
    {
      ...{ BUILD_ROOT: root, EXPO_PUBLIC_LOCAL_SERVICE: '1', API_BASE_URL: '' },
      // No module changes its exports later, so the bundler may export plain values. That saves half a megabyte of
      // code, and modules with a default export also run only at first use.
      EXPO_UNSTABLE_LIVE_BINDINGS: '0',
    },
  );
  writeFileSync(stamp, current);
  return folder;
}

/** Builds the two pages that the tests open. */
export const buildTestedPages = () => Promise.all([buildPage(), buildPage('e2e/gallery')]);
