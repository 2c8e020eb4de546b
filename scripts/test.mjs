import { existsSync, readFileSync, rmSync } from 'node:fs';
import { installChromium } from './chromium.mjs';
import { installLibraries } from './libraries.mjs';
import { run } from './run.mjs';

/** Each check is a command of its own, `npm run <name>`; those of one line run side by side. */
const CHECKS = [['types', 'lint', 'imports', 'android-project', 'android-bundle'], ['unit'], ['e2e']];

const count = { passed: 0, failed: 0 };
const failures = [];

/** Adds up what the test runner reports; the other checks write no report. */
function addTests(report) {
  if (!existsSync(report)) return;
  const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(report, 'utf8'));
  count.passed += numPassedTests;
  count.failed += numFailedTests;
}

async function check(name) {
  const report = `.build/reports/${name}.json`;
  rmSync(report, { force: true });
  const options = ['unit', 'e2e'].includes(name)
    ? ['--', '--reporter=default', '--reporter=json', `--outputFile=${report}`]
    : [];
  const start = Date.now();
  const { passed, output } = await run('npm', ['run', '--silent', name, ...options]);
  const seconds = Math.round((Date.now() - start) / 1000);
  if (passed) {
    console.log(`  passed: ${name} (${seconds} s)`);
  } else {
    console.log(`${output}\n  FAILED: ${name} (${seconds} s), see above`);
    failures.push(name);
  }
  addTests(report);
}

await installLibraries();
await installChromium();
for (const names of CHECKS) {
  console.log(`Checking ${names.join(', ')} …`);
  await Promise.all(names.map(check));
}
if (failures.length > 0) {
  console.log(`Failed: ${failures.join(', ')}. "npm run <name>" repeats one of them.`);
  process.exitCode = 1;
}
console.log(`${count.passed} passed, ${count.failed} failed`);
