import { cpSync, mkdtempSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { step } from './run.mjs';

/** Written by tools, or of no use to the Android project. */
const LEFT_OUT = new Set(
  ['node_modules', '.git', '.build', '.expo', 'dist', 'android'].map((name) => resolve(name)),
);

// In a copy, so that the check leaves no Android project behind and never finds an old one.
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
