/*
 * Runs the project's checks and ends with one summary. `check` runs one npm command, prints its
 * output if it fails, and adds to the shared totals. The groups run one after the other, even when
 * an earlier one had failures.
 */
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { installChromium } from './chromium.mjs';
import { installLibraries } from './libraries.mjs';
import { run } from './run.mjs';

/**
 * Each check is a command, `npm run <name>`. The checks of a group run at the same time. The tests in Chromium use all
 * cores by themselves.
 */
const GROUPS = [
  ['types', 'lint', 'imports', 'android-project', 'android-bundle', 'tested-pages', 'unit'],
  ['e2e'],
];
const TESTS = ['unit', 'e2e'];

/**
 * Counts tests, while `failures` names commands. So when `lint` alone fails, the last line can
 * still say 0 failed.
 */
const count = { passed: 0, failed: 0 };
const running = new Set();
const failures = [];

async function check(name) {
  const report = `.build/reports/${name}.json`;
  const options = ['--', '--reporter=default', '--reporter=json', `--outputFile=${report}`];
  // Otherwise a run that ends before writing its report would add the numbers of an earlier run.
  rmSync(report, { force: true });

  const start = Date.now();
  running.add(name);
  const { passed, output } = await run('npm', [
    'run',
    '--silent',
    name,
    ...(TESTS.includes(name) ? options : []),
  ]);
  running.delete(name);

  if (!passed) {
    console.log(output);
    failures.push(name);
  }
  console.log(`  ${passed ? 'passed' : 'FAILED'}: ${name}, ${Math.round((Date.now() - start) / 1000)} s`);
  if (existsSync(report)) {
    const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(report, 'utf8'));
    count.passed += numPassedTests;
    count.failed += numFailedTests;
  }
}

await installLibraries();
await installChromium();
const patience = setInterval(() => console.log(`  still running: ${[...running].join(', ')}`), 30_000);
for (const names of GROUPS) {
  console.log(`Checking ${names.join(', ')} …`);
  await Promise.all(names.map(check));
}
// An active interval would keep Node from ending.
clearInterval(patience);
if (failures.length > 0) {
  console.log(`Failed: ${failures.join(', ')}. Repeat one with "npm run ${failures[0]}".`);
  process.exitCode = 1;
}
console.log(`${count.passed} passed, ${count.failed} failed`);
