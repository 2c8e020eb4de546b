/*
 * Bundles single source modules with Vite and serves them in one blank page over a local HTTP
 * server, so that a browser test can use them as globals.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { build } from 'vite';
import { afterAll, beforeAll } from 'vitest';

async function bundle(name: string): Promise<string> {
  const [result] = (await build({
    configFile: false,
    logLevel: 'error',
    build: { write: false, lib: { entry: `src/platform/${name}.ts`, name, formats: ['iife'] } },
  })) as { output: { code: string }[] }[];
  return result?.output[0]?.code ?? '';
}

/** Serves an empty page with these modules of `src/platform`, each as a global variable of its name. */
export function servePage(...names: string[]): { readonly address: string } {
  const server = createServer();
  const page = { address: '' };
  // Listening starts only after the bundles are built, and port 0 lets the system choose a free
  // one. Until this hook has run, `address` is empty, so callers must read it inside a test.
  beforeAll(async () => {
    const scripts = await Promise.all(names.map(bundle));
    const html = `<!doctype html>${scripts.map((script) => `<script>${script}</script>`).join('')}`;
    server.on('request', (_request, answer) => answer.setHeader('content-type', 'text/html').end(html));
    await new Promise<void>((ready) => server.listen(0, '127.0.0.1', ready));
    page.address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
  });
  afterAll(() => server.close());
  return page;
}
