const { getConfig } = require('expo/config');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);

// The bundler writes the build variables into the code but keeps what it made: without this, a build would
// go on talking to the service of the build before.
config.cacheVersion = JSON.stringify(getConfig(__dirname, { isPublicConfig: true }).exp);

// What the first screen is made of runs a module when something of it is first needed, and so waits for nothing that is
// opened later. Everywhere else a module runs with what it imports: whoever opens a screen finds all of it ready. So do
// inner loops, which would ask for a module anew with each call.
const startsLean = /\/src\/(app|ui|mail\/mailbox)\/|\/node_modules\/(?!@noble|@scure)/;
config.transformer.getTransformOptions = async () => ({
  transform: {
    experimentalImportSupport: true,
    inlineRequires: { blockList: new Proxy({}, { has: (_, path) => !startsLean.test(path) }) },
  },
});

config.transformer.babelTransformerPath = require.resolve('./scripts/pageScripts.cjs');

// Tests and benchmarks build pages of their own from the application's parts; the product has one entry.
const { BUILD_ROOT = '.' } = process.env;
if (BUILD_ROOT !== '.') {
  config.resolver.resolveRequest = (context, name, platform) =>
    context.resolveRequest(context, name === './index.ts' ? `./${BUILD_ROOT}/index` : name, platform);
}

module.exports = config;
