/*
 * Clears old pictures of failed tests, then installs Chromium and builds the tested pages.
 */
import { rmSync } from 'node:fs';
import { installChromium } from '../scripts/chromium.mjs';
import { buildTestedPages } from '../scripts/page.mjs';

export default async function buildPages() {
  rmSync('.build/failures', { recursive: true, force: true });
  await installChromium();
  await buildTestedPages();
}
