import { cpSync, existsSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { step } from './run.mjs';

/** Files that tools write, or that the Android project doesn't need. */
const LEFT_OUT = new Set(
  ['node_modules', '.git', '.build', '.expo', 'dist', 'android'].map((name) => resolve(name)),
);

// Works in a copy, so that the check leaves no Android project behind and never uses an old one.
const copy = mkdtempSync(join(tmpdir(), 'vorlix-mail-'));
process.on('exit', () => rmSync(copy, { recursive: true, force: true }));
cpSync('.', copy, { recursive: true, filter: (path) => !LEFT_OUT.has(resolve(path)) });
symlinkSync(resolve('node_modules'), join(copy, 'node_modules'));
await step('Writing the Android project', 'The Android project could not be written.', 'expo', [
  'prebuild',
  copy,
  '--platform',
  'android',
  '--no-install',
]);

// Android loads these classes by name at run time. With a wrong name, no push message arrives.
const manifest = readFileSync(join(copy, 'android/app/src/main/AndroidManifest.xml'), 'utf8');
for (const [, name] of manifest.matchAll(/"(example\.vorlix\.phone\.[\w.]+)"/g)) {
  if (existsSync(`modules/phone/android/src/main/java/${name.replaceAll('.', '/')}.kt`)) continue;
  console.error(`The Android project names a class that isn't there: ${name}`);
  process.exit(1);
}
