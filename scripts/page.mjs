import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { step } from './run.mjs';

function listFiles(folder, recursive) {
  return readdirSync(folder, { recursive, withFileTypes: true })
    .filter((file) => file.isFile() && !file.name.includes('.test.'))
    .map((file) => join(file.parentPath, file.name));
}

/** Settings and lock file lie at the top of the project. */
function fingerprint(root) {
  const folders = ['src', 'public', root].filter((folder) => folder !== '.' && existsSync(folder));
  const files = [...listFiles('.', false), ...folders.flatMap((folder) => listFiles(folder, true))].sort();
  const hash = createHash('sha256');
  for (const file of files) hash.update(`${file}\n`).update(readFileSync(file));
  return hash.digest('hex');
}

/**
 * Builds the page whose entry is the `index` file of a folder, unless nothing that it is made of has changed,
 * and answers where it lies. The application's own entry is at the top; tests and benchmarks have others.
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
      // No module changes what it has exported: plain exports do, with half a megabyte less code, and modules that are
      // imported by their default wait for their first use as well.
      EXPO_UNSTABLE_LIVE_BINDINGS: '0',
    },
  );
  writeFileSync(stamp, current);
  return folder;
}
