const { getConfig } = require('expo/config');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// The bundler writes the build variables into the code but keeps what it made: without this, a build would
// go on talking to the service of the build before.
config.cacheVersion = JSON.stringify(getConfig(__dirname, { isPublicConfig: true }).exp);

// In these files a module runs when something of it is first needed, so that the first screen comes earlier. Elsewhere it
// runs with what it imports: whoever opens a screen finds all of it ready, and inner loops don't ask for a module anew
// with each call.
const leanFiles = [
  /\/node_modules\/(?!@noble|@scure)/,
  /\/src\/(app|api|accounts|auth|mail\/(ai|systemMessages|composer\/drafts))\//,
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

config.transformer.babelTransformerPath = require.resolve('./scripts/pageScripts.cjs');

// Tests and benchmarks build pages of their own from the application's parts; the product has one entry.
const { BUILD_ROOT = '.' } = process.env;
// The bundler takes what an ES module hands on for a call of `require`. Packages that come in two forms would then be there
// twice, and run twice.
const isEsModule = (path) => /\.mjs$|\besm\b/.test(path);
config.resolver.resolveRequest = (context, name, platform) =>
  context.resolveRequest(
    { ...context, isESMImport: context.isESMImport || isEsModule(context.originModulePath) },
    BUILD_ROOT !== '.' && name === './index.ts' ? `./${BUILD_ROOT}/index` : name,
    platform,
  );

module.exports = config;
