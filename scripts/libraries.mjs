import { existsSync, readFileSync } from 'node:fs';
import { step } from './run.mjs';

const readJson = (path) => JSON.parse(readFileSync(path, 'utf8'));

/** Compares versions, not dates: after a clone or a change of branch every file has a new date. */
function areInstalled() {
  const { packages } = readJson('package-lock.json');
  return Object.entries(packages).every(([path, { version, optional }]) => {
    if (path === '' || optional) return true;
    const description = `${path}/package.json`;
    return existsSync(description) && readJson(description).version === version;
  });
}

export async function installLibraries() {
  if (areInstalled()) return;
  await step(
    'Installing the libraries (a minute on a new machine)',
    'The libraries could not be installed. Check the connection to the npm registry and start again.',
    'npm',
    existsSync('node_modules') ? ['install', '--no-save'] : ['ci'],
  );
}
