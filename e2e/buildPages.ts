import { installChromium } from '../scripts/chromium.mjs';
import { buildPage } from '../scripts/page.mjs';

export default async function buildPages() {
  await installChromium();
  await buildPage();
  await buildPage('e2e/gallery');
}
