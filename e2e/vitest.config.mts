import { createRequire } from 'node:module';
import { availableParallelism } from 'node:os';
import { resolve } from 'node:path';
import { defineConfig } from 'vitest/config';

const { pageScriptsPlugin } = createRequire(import.meta.url)('../scripts/pageScripts.cjs');

export default defineConfig({
  plugins: [pageScriptsPlugin],
  resolve: { alias: { '@': resolve(import.meta.dirname, '../src') } },
  test: {
    include: ['e2e/**/*.test.ts'],
    globalSetup: 'e2e/buildPages.ts',
    // Each file is a process with a service and a browser of its own.
    pool: 'forks',
    maxWorkers: Math.min(4, availableParallelism()),
    // A shared machine can stall for seconds in the middle of a test; what fails twice there is broken.
    retry: process.env.CI ? 1 : 0,
    // Only what never comes is a fault: a slow machine is none.
    testTimeout: 120_000,
    expect: { poll: { timeout: 30_000 } },
    hookTimeout: 60_000,
  },
});
