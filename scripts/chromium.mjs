import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { step } from './run.mjs';

/** The first one draws no window around its pages. With it, the tests need half the processor time. */
const NAMES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
];

/** The browser in the variable CHROMIUM, or the best one on the search path. */
export function findChromium() {
  const folders = process.env.PATH.split(delimiter);
  const programs = NAMES.flatMap((name) => folders.map((folder) => join(folder, name)));
  return process.env.CHROMIUM || programs.find((program) => existsSync(program));
}

export async function installChromium() {
  if (findChromium()) return;
  const failure =
    'The browser tests need Chromium. Install it, or name the program in the variable CHROMIUM.';
  if (!existsSync('/etc/debian_version') || process.getuid() !== 0) {
    console.error(failure);
    process.exit(1);
  }
  const settings = { DEBIAN_FRONTEND: 'noninteractive' };
  await step('Reading the list of system packages', failure, 'apt-get', ['update'], settings);
  await step('Installing Chromium', failure, 'apt-get', ['install', '-y', NAMES[0]], settings);
}
