/*
 * Serves the built page: the service learns the folder of the build from WEB_DIR.
 */
import { spawn } from 'node:child_process';
import { installLibraries } from './libraries.mjs';
import { buildPage } from './page.mjs';

await installLibraries();
const WEB_DIR = await buildPage();
spawn('tsx', ['service/main.ts'], { env: { ...process.env, WEB_DIR }, stdio: 'inherit' }).on(
  'exit',
  process.exit,
);
