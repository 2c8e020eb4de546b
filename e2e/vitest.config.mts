import { createRequire } from 'node:module';
import { availableParallelism } from 'node:os';
import { resolve } from 'node:path';
import { defineConfig } from 'vitest/config';
import { BaseSequencer, type TestSpecification } from 'vitest/node';

const { pageScriptsPlugin } = createRequire(import.meta.url)('../scripts/pageScripts.cjs');

/** The phone's tests take longest. Started last, they would run on alone. */
class PhoneFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const isPhone = (file: TestSpecification) => file.moduleId.includes('/e2e/phone/');
    const sorted = await super.sort(files);
    return [...sorted.filter(isPhone), ...sorted.filter((file) => !isPhone(file))];
  }
}

export default defineConfig({
  plugins: [pageScriptsPlugin],
  resolve: { alias: { '@': resolve(import.meta.dirname, '../src') } },
  test: {
    include: ['e2e/**/*.test.ts'],
    globalSetup: 'e2e/buildPages.ts',
    sequence: { sequencer: PhoneFirst },
    // Each file runs in its own process, with its own service and browser.
    pool: 'forks',
    maxWorkers: availableParallelism(),
    // A busy machine can stall for seconds in the middle of a test. A real fault fails twice.
    retry: process.env.CI ? 1 : 0,
    // Long enough for a slow machine: only an element that never appears may fail a test.
    testTimeout: 120_000,
    expect: { poll: { timeout: 30_000 } },
    hookTimeout: 60_000,
  },
});
