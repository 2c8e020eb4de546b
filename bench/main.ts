/**
 * Measures the application in Chromium. There are no limits that a result could fail. Each file in `lines` exports one
 * line of the table as `line`. The results are medians of several runs. Compare ratios: the milliseconds depend on the
 * machine.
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
