import { createRequire } from 'node:module';
import { resolve } from 'node:path';
import { defineConfig } from 'vitest/config';

const { pageScriptsPlugin } = createRequire(import.meta.url)('./scripts/pageScripts.cjs');
const source = resolve(import.meta.dirname, 'src');

/** Rules run in plain Node; whatever draws or uses hooks runs in a simulated page through the browser side. */
export default defineConfig({
  plugins: [pageScriptsPlugin],
  resolve: { alias: { '@': source } },
  test: {
    // Only what never comes is a fault: a slow machine is none.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 15_000 } },
    // A shared machine can stall for seconds in the middle of a test; what fails twice there is broken.
    retry: process.env.CI ? 1 : 0,
    projects: [
      {
        extends: true,
        test: { name: 'rules', environment: 'node', include: ['src/**/*.test.ts', 'service/**/*.test.ts'] },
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
          setupFiles: ['src/testing/page.ts'],
          // Screen libraries import `react-native` and leave file endings to the bundler, as Node would not.
          server: {
            deps: { inline: [/@react-navigation/, /react-native/, /@gorhom/, /node_modules\/expo/] },
          },
        },
      },
    ],
  },
});
