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
