/**
 * A file that ends in `.page.ts` is the script of a web page that the application shows in a frame. Importing it gives
 * the script's text, compiled together with everything that it imports.
 */
const { readdirSync } = require('node:fs');
const { join, resolve } = require('node:path');
const expoTransformer = require('@expo/metro-config/babel-transformer');
const { buildSync } = require('esbuild');

const PROJECT = join(__dirname, '..');
const isPageScript = (file) => file.endsWith('.page.ts');

function compile(file) {
  const { outputFiles } = buildSync({
    entryPoints: [resolve(PROJECT, file)],
    bundle: true,
    minify: true,
    write: false,
    target: 'chrome90',
  });
  return outputFiles[0].text;
}

const toModule = (file) => `export default ${JSON.stringify(compile(file))};`;

exports.transform = (input) =>
  expoTransformer.transform(
    isPageScript(input.filename) ? { ...input, src: toModule(input.filename) } : input,
  );

/**
 * The bundler caches its result until a file changes. A script also changes with the files that it imports, so they are
 * part of the cache key.
 */
exports.getCacheKey = (options) => {
  const scripts = readdirSync(join(PROJECT, 'src'), { recursive: true }).filter(isPageScript).sort();
  return expoTransformer.getCacheKey(options) + scripts.map((file) => compile(join('src', file))).join('');
};

/** Does the same for tests. */
exports.pageScriptsPlugin = {
  name: 'page-scripts',
  load: (file) => (isPageScript(file) ? toModule(file) : undefined),
};
