/**
 * Measures the application in Chromium and judges nothing. Each file in `lines` is one line of the table:
 * a `Line` under the name `line`. Medians of several runs; compare ratios, since milliseconds are the machine's.
 */
import { readdirSync } from 'node:fs';
import { launchChromium } from '../e2e/chromium';
import { installChromium } from '../scripts/chromium.mjs';
import type { Line } from './measure';

async function main() {
  await installChromium();
  const browser = await launchChromium();
  for (const file of readdirSync('bench/lines')
    .filter((name) => name.includes(process.argv[2] ?? ''))
    .sort()) {
    const { line }: { line: Line } = await import(`./lines/${file}`);
    console.log(`${line.title}: ${await line.measure(browser)}`);
  }
  await browser.close();
}

main().then(
  () => process.exit(),
  (error) => {
    console.error(error);
    process.exit(1);
  },
);
