/**
 * A file that ends in `.page.ts` is the script of a web page that the application writes and shows in a frame of its
 * own. Who imports it gets its text, compiled together with whatever it imports itself.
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

/** The bundler keeps what it made of a file until that file changes; a script also changes with what it imports. */
exports.getCacheKey = (options) => {
  const scripts = readdirSync(join(PROJECT, 'src'), { recursive: true }).filter(isPageScript).sort();
  return expoTransformer.getCacheKey(options) + scripts.map((file) => compile(join('src', file))).join('');
};

/** The same for tests. */
exports.pageScriptsPlugin = {
  name: 'page-scripts',
  load: (file) => (isPageScript(file) ? toModule(file) : undefined),
};
