/**
 * The phone's animation thread gets its functions as texts, which are a fifth of their code. Browsers have no such
 * thread, so their build goes without these texts.
 */
module.exports = (api) => {
  const isBrowser = api.caller((caller) => caller?.platform === 'web');
  const withoutTexts = [
    'react-native-worklets/plugin',
    { omitNativeOnlyData: true, substituteWebPlatformChecks: true },
  ];
  return {
    presets: [['babel-preset-expo', { web: { worklets: false, reanimated: false } }]],
    plugins: isBrowser ? [withoutTexts, './scripts/handedOnExports.cjs'] : [],
  };
};
