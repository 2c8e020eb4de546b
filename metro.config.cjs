const { getConfig } = require('expo/config');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// The bundler writes the build variables into the code and caches the result. Without this key, a build could contain
// the variables of an earlier one.
config.cacheVersion = JSON.stringify(getConfig(__dirname, { isPublicConfig: true }).exp);

// In these files, an import runs its module at the first use, so that the first screen appears earlier. In all other
// files it runs the module at once. So everything is ready when a screen opens, and inner loops don't look for a module
// at each call.
const leanFiles = [
  /\/node_modules\/(?!@noble|@scure)/,
  /\/src\/(app|api|accounts|auth|mail\/(ai|systemMessages))\//,
  /\/src\/(ui|mail\/mailbox)\/.*\.tsx$/,
  /\/src\/(platform\/runtime|.*\/index)\.ts$/,
];
const isLean = (path) => leanFiles.some((pattern) => pattern.test(path));
config.transformer.getTransformOptions = async () => ({
  transform: {
    experimentalImportSupport: true,
    inlineRequires: { blockList: new Proxy({}, { has: (_, path) => !isLean(path) }) },
  },
});

// Files of pdf.js that the browser loads when a document needs them.
config.resolver.assetExts.push('bcmap', 'pfb', 'wasm');

config.transformer.babelTransformerPath = require.resolve('./scripts/pageScripts.cjs');

// Tests and benchmarks build their own pages from parts of the application. Their entries are in other folders.
const { BUILD_ROOT = '.' } = process.env;
// The bundler treats a re-export of an ES module like a call of `require`. Packages that come in both forms would then
// be included twice, and run twice.
const isEsModule = (path) => /\.mjs$|\besm\b/.test(path);
config.resolver.resolveRequest = (context, name, platform) =>
  context.resolveRequest(
    { ...context, isESMImport: context.isESMImport || isEsModule(context.originModulePath) },
    BUILD_ROOT !== '.' && name === './index.ts' ? `./${BUILD_ROOT}/index` : name,
    platform,
  );

module.exports = config;
