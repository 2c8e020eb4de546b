import { resolve } from 'node:path';
import { defineConfig } from 'vitest/config';

const source = resolve(import.meta.dirname, 'src');

/** Rules run in plain Node; whatever draws or uses hooks runs in a simulated page through the browser side. */
export default defineConfig({
  resolve: { alias: { '@': source } },
  test: {
    projects: [
      {
        extends: true,
        test: { name: 'rules', environment: 'node', include: ['src/**/*.test.ts', 'service/**/*.test.ts'] },
      },
      {
        extends: true,
        resolve: { alias: { 'react-native': 'react-native-web' } },
        test: { name: 'views', environment: 'jsdom', include: ['src/**/*.test.tsx'] },
      },
    ],
  },
});
