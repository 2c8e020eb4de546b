import { createRequire } from 'node:module';
import { resolve } from 'node:path';
import { defineConfig } from 'vitest/config';

const { pageScriptsPlugin } = createRequire(import.meta.url)('./scripts/pageScripts.cjs');
const source = resolve(import.meta.dirname, 'src');

/**
 * Tests of rules run in plain Node. Tests of views and hooks run in a simulated page, with the browser's side of the
 * modules.
 */
export default defineConfig({
  plugins: [pageScriptsPlugin],
  resolve: { alias: { '@': source } },
  test: {
    // Long enough for a slow machine: only a result that never comes may fail a test.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 15_000 } },
    // A busy machine can stall for seconds in the middle of a test. A real fault fails twice.
    retry: process.env.CI ? 1 : 0,
    projects: [
      {
        extends: true,
        test: {
          name: 'rules',
          environment: 'node',
          include: ['src/**/*.test.ts', 'service/**/*.test.ts'],
          setupFiles: ['src/testing/steadyPauses.ts'],
        },
      },
      {
        extends: true,
        define: { __DEV__: 'true' },
        resolve: {
          alias: [{ find: /^react-native$/, replacement: 'react-native-web' }],
          mainFields: ['browser', 'module', 'main'],
          extensions: ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json'],
        },
        test: {
          name: 'views',
          environment: 'jsdom',
          include: ['src/**/*.test.tsx'],
          setupFiles: ['src/testing/steadyPauses.ts', 'src/testing/page.ts'],
          // These libraries import `react-native`, and files without their endings. Node can't resolve either.
          server: {
            deps: { inline: [/@react-navigation/, /react-native/, /@gorhom/, /node_modules\/expo/] },
          },
        },
      },
    ],
  },
});
